namespace Velmora.Game;

/// <summary>Somebody in a small window of a page, as he stands and breathes. There is one at a time: the last who was asked for.</summary>
sealed class CaptainPortrait(UIBasePage page)
{
    LivePortrait? live;
    Picture? window;
    int shown;

    /// <summary>Until he has come, and where another one stood before, there is his picture.</summary>
    public void Show(PlayerActor who, Picture picture)
    {
        if (shown == who.ID && window == picture) return;
        Hide();
        Looks.Put(picture, Looks.Heroes, who.IconName);
        (shown, window) = (who.ID, picture);
        if (who.AvatarData is not { prefab: var name }) return;
        Load.Model($"monster/{name.ToLowerInvariant()}", name).For(page, made =>
        {
            if (made is null) return;
            if (shown != who.ID || window != picture || !picture.IsAlive()) { made.Destroy(); return; }
            picture.Sprite = null;
            live = picture.Node.Add(new LivePortrait { Face = true, Middle = 0, Reach = 0.38f, Turn = -14, Slow = 1, Detail = 2 });
            live.Show(made, "Idle", 0);
        });
    }

    public void Hide()
    {
        live.IfAlive()?.Destroy();
        (live, window, shown) = (null, null, 0);
    }
}
