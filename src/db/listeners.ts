type Listener<News> = (news: News) => void;

/** Who wants to hear of something. Each listens until the function is called that `add` has returned. */
export function newListeners<News = void>() {
  const listeners = new Set<Listener<News>>();
  return {
    add: (listener: Listener<News>): (() => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    tell: (news: News): void => {
      for (const listener of listeners) listener(news);
    },
  };
}
