-- A new captain takes a name, and his first voyage leads past the lighthouse that went out.
Captain = {}

function Captain.Begin()
  local name = UIPageIDs.PAGE_ID_PLAYER_CHANGENAME
  Run(function()
    if not Until(function() return UIManager.Instance:OpenPageWithRet(name, nil) end, 30) then return end
    Until(function() return not UIManager.Instance:HasOpenPage(name) end, math.huge)
    -- Whoever was sent back to the login is asked again.
    if Player().NickName == "" then return end
    Comic.Play(function()
      -- The end of the session closes the comic, too.
      if not GameMgr.Instance.Logined then return end
      if DialogManager.Silent then MainCity.Enter() return end
      UIManager.Instance:OpenScreen(UIPageIDs.PAGE_ID_STORY_LOADING_SCREEN, { to = 1, loading_text = T("COMIC_AFTER") })
    end)
  end)
end
