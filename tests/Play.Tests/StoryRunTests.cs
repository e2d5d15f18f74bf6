using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>Everything that people say is said once, from the first line to the last.</summary>
public sealed class StoryRunTests : Playing
{
    static DataTableMgr Tables => DataTableMgr.Instance;

    /// <summary>Goes on as a player without patience, until it is over.</summary>
    void Hurry(string what, Func<bool> over, Action touch)
    {
        const int longest = 6000;
        for (var frame = 0; !over(); frame++)
        {
            Assert.True(frame < longest, $"{what} has no end");
            touch();
            PeacefulFrame();
        }
    }

    [Fact]
    public void EverythingIsSaidToItsEndAndFits()
    {
        BeginAs("Bess");
        DialogManager.Silent = false;
        foreach (var talk in Tables.Rows<DialogTable>().ToArray())
        {
            UIManager.Instance.PerformDialog(talk.id);
            Hurry($"Dialogue {talk.id}", () => !UIManager.Instance.IsDoingDialog,
                () => Hand.Find("UIDialogNew")?.Get<UIDialogNew>()?.OnClick());
            Assert.False(UIManager.Instance.HasOpenPage(UIPageIDs.PAGE_ID_DIALOG_NEW), $"Dialogue {talk.id} leaves its page open");
        }
        for (var plot = 1; plot <= 10; plot++)
        {
            UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_PLOT, new() { ["plot"] = plot });
            var said = 0;
            Hurry($"Scene {plot}", () => !UIManager.Instance.HasOpenPage(UIPageIDs.PAGE_ID_PLOT), () =>
            {
                if (Hand.Find("PlotUIPage/LblContent")?.Get<Label>() is { Text.Length: > 0 }) said++;
                Hand.Find("PlotUIPage/BtnNext")?.Get<Button>()?.Click();
            });
            Assert.True(said > 0, $"Nobody says anything in scene {plot}");
        }
        Assert.True(Hand.Find("MainCityUIScreen/Dock") is not null, "The buttons of the city stay away");
        Assert.Empty(Failures);
        Fits();
    }

    /// <summary>No text is longer than the paper that it is written on.</summary>
    void Fits()
    {
        var wrong = new List<string>();
        void Check(string package, string template, string path, IEnumerable<string?> texts)
        {
            Node? made = null;
            Load.One(package, template, UIManager.Instance.UIRoot).For(UIManager.Instance, arrived => made = arrived);
            Play(Until(() => made is not null));
            var label = made!.Find<Label>(path)!;
            foreach (var text in texts.Select(text => KeywordsMgr.T(text ?? "").Replace("<nickname>", "Mmmmmmm")).Distinct())
            {
                label.Text = text;
                if (label.Wrap ? label.WantedHeight() > label.Box.Height + 1 : label.WantedWidth > label.Box.Width + 1)
                    wrong.Add($"{template}: {text}");
            }
            made.Destroy();
        }
        var lines = Tables.Rows<DialogTable>().SelectMany(talk => talk.Items.Values).ToArray();
        for (var look = 0; look <= 4; look++)
            foreach (var side in new[] { 0, 1 })
                Check("ui/talkbubble", $"{(side == 0 ? "Left" : "Right")}Talk{look}", "TextContent",
                    lines.Where(line => line.RoleID != 0 && line.Side == side && line.Expression == look).Select(line => line.Content));
        for (var loud = 0; loud <= 1; loud++)
            Check("ui/talkbubble", $"TheaterTalk{loud}", "TextContent", Tables.Rows<DialogTable>()
                .SelectMany(talk => TalkData.Dialogue(talk.id))
                .Where(line => line.Mode == DialogMode.Theater && line.GetIntOpt("theater_bubble") == loud).Select(line => line.content));
        Check("ui/dialog/uidialog", "UIDialogNew", "Story/Content", lines.Where(line => line.RoleID == 0).Select(line => line.Content));
        Check("ui/dialog", "SceneTalk", "Bottom/txtContent",
            Tables.Rows<StoryConfigTable>().Where(row => row.Param1 is "STORY_HINT" or "STORY_TAP")
                .SelectMany(row => Tables.GetDialogTable(row.Param0)!.Items.Values.Select(line => line.Content)));
        Check("ui/dialog", "PlotUIPage", "LblContent", Enumerable.Range(1, 10)
            .SelectMany(plot => DataMgr.Instance.DialogueData.GetPlotDialogueItemsId(plot).Select(line => line.Dialog).ToArray()));
        Check("ui/talkbubble", "HeroCall", "Bubble/Text", Tables.Rows<StoryScriptConfigTable>().SelectMany(row => row.Scripts));
        Check("ui/loading", "LoadingUIScreen", "Lbl_Tips", Tables.GetLoadTable(1)!.data.Values);
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }
}
