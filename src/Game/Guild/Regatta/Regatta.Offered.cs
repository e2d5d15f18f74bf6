using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class GuildBattleData
{
    public void SetMySelfData(GuildBattleMemberData? member) => MySelf = member ?? MySelf;

    /// <summary>For scripts, which ask for what is called across the water. Nobody calls yet.</summary>
    public bool GetBattleMsg(out string msg) => calls.TryDequeue(out msg!) || (msg = "").Length > 0;

    /// <summary>Scripts lead the player back onto the water with it.</summary>
    public IEnumerator OpenGuildBattleField()
    {
        const int patience = 10;
        if (!Player.GuildBattleFighting) yield break;
        Player.ReSetGuildBattleState();
        if (!HasGotData) RequestGuildBattleInfo(false);
        yield return Wait.Until(() => !gate.Busy, patience);
        RequestEnterGuildBattleField();
        yield return Wait.Until(() => !acts.Busy, patience);
        if (IsOnWater) UIManager.Instance.OpenPage(PAGE_GUILD_BATTLE_FIGHT, null);
    }
}

partial class GuildBattleItem
{
    public bool SupportRight => Support && VictorytCount > (int)Today - (int)DayOfWeek.Thursday;
}

partial class GuildBattleMemberData
{
    public void RevertPos(Vector2 pos) { if (known) OldPos = Pos = pos; }
}

/// <summary>The list of a race that is over, for scripts to fill.</summary>
[Page(PAGE_GUILD_BATTLE_RESULT, "ui/guild:GuildFightResultUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIGuildBattleResultPage : UIBasePage
{
    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }
}
