namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class BattleShareData
{
    public static bool IsDoingAnimation(Animator[] anims) => QivHelper.IsPlayingAnim(anims, ignoreRepeatMotion: true);
    public static bool IsDoingAnimation(Node? go) => go.IsAlive() && QivHelper.IsPlayingAnim(go, ignoreRepeatMotion: true);
    public static void ForceAllFighterIdle()
    {
        foreach (var fighter in Fighters?.Fighters.ToArray() ?? []) Changed(fighter)!.ForceIdle();
    }
    public static void SetFighterUndead(int team, int id, bool undead) => Changed(Living(team, id))?.IsUndead = undead;
    public static void SetFighterFixLife(int team, int id, bool fix) => Changed(Living(team, id))?.IsFixLife = fix;
    public static void SetFighterFixMana(int team, int id, bool fix) => Changed(Find(team, id))?.IsFixMana = fix;
    public static void SetFighterFixRage(int team, int id, bool fix) => Changed(Find(team, id))?.IsFixRage = fix;
    public static void SetFighterLife(int team, int id, int val) => Changed(Living(team, id))?.Life = val;
    public static int GetFighterLife(int team, int id) => Find(team, id)?.Life ?? 0;

    /// <summary>Whether only one enemy is left, with at most this share of his life.</summary>
    public static bool CheckLastRightFighterLifePercent(float percentThreshold) =>
        Fighters?.RightGroup is { Count: < 2 } group && (group.Count == 0 || group[0].Life <= group[0].MaxLife * percentThreshold);

    public static Camera? BattleRealCamera => BattleCamera.Instance?.RealCamera;
    public static Node? BattleCameraGo => BattleCamera.Instance?.Node;
    public static int LeftFighterCount => Fighters?.LeftGroup.Count ?? 0;

    /// <summary>What the last battle has to prove itself with.</summary>
    public static JsonValue? GetLastVerifyRecordsWithTeamCode() =>
        LogicBattleRecorder.LastBattleVerifyParam?[2] is { IsNone: false } proof ? proof : null;
}

partial class BattleSystemNew
{
    public void ShowBattleScreen() => WantPanels(true);
    public void HideBattleScreen() => WantPanels(false);

    void WantPanels(bool on)
    {
        wantsPanels = on;
        ShareScreen();
    }
}
