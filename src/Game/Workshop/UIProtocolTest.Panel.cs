/*
 * Draws the tool panel for the sample calls and keeps it up to date. Enabling builds the panel and
 * stores its labels, and disabling destroys it. The buttons only change fields or send calls;
 * OnFrame copies the clock, the two short texts and the last answer into the labels, so nothing
 * else has to refresh them.
 */
using System.Globalization;

namespace Velmora.Game;

// A clock, a column of buttons, and the last answer.
partial class UIProtocolTest
{
    const string bridge = "Root3D/BattleSystem/Content/Level04_pt02/Animation/Shitou_tieman/Map04-skin (1)";

    static TowerManager Tower => GameMgr.Player.TowerMgr;

    ToolPanel? panel;
    Label? clock, answer;
    /// <summary>
    /// Buttons write here, and the next frame brings the text to the labels.
    /// </summary>
    string _label = "", _label2 = "";
    Label? first, second;

    protected override void OnEnabled()
    {
        panel = new("Calls");
        panel.Back(0, 0, 736, 720);
        GUITime(panel);
        GUIUI(panel);
        GUIButton(panel);
    }

    protected override void OnDisabled() => panel?.Destroy();

    /// <summary>
    /// Relies on OnEnabled having made the labels.
    /// </summary>
    protected override void OnFrame()
    {
        // Longer answers are cut for the label only; jsonLbl and the journal keep them whole.
        const int most = 1500;
        var seconds = TimeSync.ServerTimeSeconds.ToString("0.00", CultureInfo.InvariantCulture);
        clock!.Text = $"{Short(TimeSync.LocalDateTime)}    {seconds}    {Short(TimeSync.ServerDateTime)}";
        var told = jsonLbl.ToString();
        answer!.Text = told.Length > most ? told[..most] + " …" : told;
        (first!.Text, second!.Text) = (_label, _label2);
    }

    void GUITime(ToolPanel panel) => clock = panel.Line("", 180, 10, 540, 24, new(1, 0.58f, 0));
    static void GUIUI(ToolPanel panel) =>
        panel.Button("Open UGUITestUI", 10, 10, 150, 30, () => UIManager.Instance.OpenPage(PAGE_ID_TEST));

    void GUIButton(ToolPanel panel)
    {
        (first, second) = (panel.Line("", 180, 40, 540, 24), panel.Line("", 180, 64, 540, 24));
        answer = panel.Line("", 180, 96, 540, 600);
        (answer.Wrap, answer.Spill, answer.Level) = (true, false, Level.Top);
        (string, Action)[] buttons =
        [
            ("ToLocalTime", ToLocalTime), ("Play", () => Bridge(Tower.PlayRepair)),
            ("SampleRepaired", () => Bridge(Tower.SampleRepaired)), ("SampleReset", () => Bridge(Tower.SampleReset)),
            ("DungeonTest", DungeonTest), ("message dialog", ShowDialog), ("Black", () => { }), ("OffBlack", () => { }),
            ("TimeTest", () => _label = $"{TimeZoneInfo.ConvertTimeFromUtc(DateTime.UnixEpoch, Clock.Zone):s}"),
            ("英雄技能升级", RequestSkillUp), ("合成物品", RequestBuildItem), ("穿装备", RequestEquip), ("精炼装备", RequestEnchant),
        ];
        // A button takes 40 in height, starting at 50, below the one that opens the test page. The
        // last of these 13 stands at 530, and the panel's 720 has room for three more.
        foreach (var (place, (title, click)) in buttons.Index()) panel.Button(KeywordsMgr.T(title), 10, 50 + place * 40, 150, 34, click);
    }

    /// <summary>
    /// Acts on the bridge only while it is active in a scene; otherwise the second text says that
    /// there is none.
    /// </summary>
    void Bridge(Action<Node> act) { if (World.Scenes.FindActive(bridge) is { } node) act(node); else _label2 = "No bridge here"; }

    /// <summary>A single hero against the player's line-up, in the scene of the lofts.</summary>
    static void DungeonTest()
    {
        var rival = PlayerActor.CreatePlayerActor(9001, 1);
        rival.SetAttributeNPC(1, 1, 1, 1, 1, [1, 1, 0, 0]);
        LoftTrial.Against([rival]);
    }

    static void ShowDialog() => UIManager.Instance.MessageDialog(
        KeywordsMgr.T("MSG_DUNGEON_END").Fill(99), KeywordsMgr.T("BTN_YES"), KeywordsMgr.T("BTN_NO"), OnDialog, underGuide: true);

    /// <summary>
    /// Only the OK button leaves the stage, and only where a Lua manager exists; other answers
    /// change nothing here.
    /// </summary>
    static void OnDialog(int button)
    {
        if (button == UIDialogPage.BUTTON_OK)
            GameMgr.Instance.LuaMgr?.Run("StoryPara.storyMode = false BattleStartEndMgr:QuitToMainScene()");
    }
}
