/*
 * Shows the items passed in as "proto_items" one after another in a popup whose title depends on
 * the opening "rewardType". InitOpenParam turns the raw entries into VirtualItem objects;
 * FillContent sets the title and starts Present, which reveals the cells and only then the
 * multiplier sign. The page disposes these objects when it is disposed itself.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>What a sweep or a chest of the islands has brought, piece by piece.</summary>
[Page(PAGE_ID_ADVENTURE_POP_GET, "ui/adventure:AdventureBoxUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIAdventurePopGetPage : UIBasePage
{
    [Opened("proto_items")] readonly ProtoItemInfo[] sent = [];
    [Opened("rewardType")] readonly int kind;

    /// <summary>Where it comes from, as "rewardType".</summary>
    public const int OfIsland = 1, OfLuggage = 2, OfSweep = 3, OfStage = 4;

    Cells<VirtualItem> cells = null!;
    VirtualItem[] items = [];

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        items = [.. RewardProcess.TransformProtoItemInfoArrayToVirtualItemList(sent)];
        // A sweep uses another layout than the attribute names, and InitializePage looks up the
        // same ImgOBJList paths in it.
        if (kind == OfSweep) StrAssetBundle = ["ui/adventure:AdventureSweepUIPage"];
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("ImgOBJList/Mask/List", item => item,
            (cell, item) => ItemCell.Fill(cell.Node, item, ShortNumber.Thousands(item.Count)), "RewordItem");
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (Template.Find("ImgOBJList/Text") is { } title)
        {
            // For a sweep the title is hidden, so the fallback text below is seen for OfStage
            // alone.
            title.Active = kind is OfIsland or OfLuggage or OfStage;
            FillText(title.Get<Label>(), KeywordsMgr.T(kind switch
            {
                OfIsland => "ADVENTURE_SHOW_SCENE_REWARD", OfLuggage => "ADVENTURE_LUGGAGE_REWARD", _ => "ADVENTURE_SHOW_DUNGEON_REWARD",
            }));
        }
        Show();
        Run(Present());
    }

    IEnumerator Present()
    {
        var sign = Template.Find<Picture>("ImgOBJList/MultiGet");
        Looks.Multiple(sign, 0);
        yield return Reveal.All(this, cells, items, item => item);
        Looks.Multiple(sign, Player.CheckMultiGetState(TheWorldOfAdventureData.mSceneType, true));
    }

    public override void Dispose()
    {
        foreach (var item in items) item.Dispose();
        // Emptied so that a second call finds nothing to dispose again.
        items = [];
        base.Dispose();
    }
}
