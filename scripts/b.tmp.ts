import b from '/work/wt-lead/tests/journeys/support/build'; b();
