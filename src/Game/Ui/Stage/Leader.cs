namespace Velmora.Game;

/// <summary>Whoever leads the player's crew, at the side of a page: glad after a victory, sore after a defeat.</summary>
static class Leader
{
    /// <param name="place">A picture with a <see cref="LivePortrait"/>.</param>
    /// <returns>His number; 0 when nobody leads.</returns>
    public static int Show(UIBasePage page, Node? place, bool won)
    {
        var player = GameMgr.Player;
        // Some fights are led by somebody who was picked for them.
        var captain = BattleShareData.LeftCaptain?.ID
            ?? player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors
                .FirstOrDefault(member => member is { IsCaptain: true })?.ActorId ?? 0;
        if (captain == 0) captain = player.TeamMembers.FirstOrDefault()?.ID ?? 0;
        if (captain == 0 || place?.Get<LivePortrait>() is not { } portrait) return 0;
        PlayerActorExtend.LoadHeroShowByID(captain, page.PageID, model =>
        {
            if (model is null || page.IsDisposed) { model?.Destroy(); return; }
            // He doesn't greet: the page lets him call out, if there is something to call.
            model.Get<HeroVoice>()?.voices = [];
            portrait.Show(model, won ? "Victory" : "Vertigo", 0,
                won ? AvatarFaceLook.FaceLook_Victory : AvatarFaceLook.FaceLook_Hurt, before: 0);
        });
        return captain;
    }
}
