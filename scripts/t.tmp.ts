import { addDemoShop, DEMO_OWNER } from '/work/wt-lead/local-service/demo/shop';
import { closeWorld, openPhone, openService } from '/work/wt-lead/tests/journeys/support/world';
import { signIn } from '/work/wt-lead/tests/journeys/support/people';
async function main(){
  const { db } = await openService();
  console.time('demo'); await addDemoShop(db); console.timeEnd('demo');
  console.log(db.prepare('select type, count(*) n, sum(length(body)) b from records group by type').all());
  const phone = await openPhone();
  phone.page.on('console', m => console.log('>', m.text().slice(0,300)));
  console.time('signin');
  await signIn(phone, DEMO_OWNER.pseudo, DEMO_OWNER.password);
  await phone.page.getByText('Vendre').first().waitFor({timeout: 120000});
  console.timeEnd('signin');
  await closeWorld();
}
main().catch(e=>{console.error(e);process.exit(1)});
