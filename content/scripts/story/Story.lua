-- Pages ask whether the story has something to say, and wait for the answer: 0 while it speaks.
EventMgr.Instance:AddListener(GameEventIDs.EID_STORY_QUERY, {}, function()
  EventMgr.Instance:DispatchEvent(CoreEvent(GameEventIDs.EID_STORY_DOING, 1))
end)
