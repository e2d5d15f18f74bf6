/*
 * Closes a won stage by revealing its drops, or the LblPassed node if there are none.
 * InitializePage hides both parts; FillContent locks the button that leads back, takes the drops
 * from the shared TheWorldOfAdventureData and starts Present, which unlocks the button when it
 * ends.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>A stage of the islands is won: what it brings appears piece by piece. A touch anywhere leads back.</summary>
[Page(PAGE_ID_ADVENTURE_VICTORY, "ui/adventure:AdventureEndUIPage", Enter.Fade, IsTop = true)]
public sealed class UIAdventureVictoryPage : UIBattleEndPage
{
    [Opened("sceneType")] readonly int sceneType;

    const float before = 1, nothing = 0.5f;

    [Widget("")] readonly Button leave = null!;
    [Widget("GrpItem")] readonly Node found = null!;
    [Widget("LblPassed")] readonly Node passed = null!;
    Cells<VirtualItem> cells = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("GrpItem/ScrollRectItemPanel/GridItemPanel", item => item, (cell, item) =>
        {
            // Badges show no count.
            ItemCell.Fill(cell.Node, item, item.Type == (int)EItemType.BADGE_ITEM ? "" : ShortNumber.Thousands(item.Count));
            Looks.Icon(cell.Node.Find<Picture>("ImgShadow/ImgIcon"), item);
            Looks.BadgeStars(cell["GrpStar"], item);
        }, "item");
        found.Active = passed.Active = false;
    }

    protected override void FillContent()
    {
        base.FillContent();
        leave.Interactable = false;
        Show();
        // A battle of another scene type takes nothing from this data and is presented as one
        // without gains.
        var gains = sceneType == TheWorldOfAdventureData.mSceneType
            ? Player.TheWorldOfAdventureData.GetRewardByRewardType(EnumInfo.DungeonRewardType.DungeonDrop) : null;
        Run(Present(gains ?? []));
    }

    IEnumerator Present(List<VirtualItem> gains)
    {
        // Shown once: the next one who looks finds nothing.
        VirtualItem[] items = [.. gains];
        // Has to follow the copy, or nothing would be left to reveal.
        gains.Clear();
        try
        {
            // One second before items appear, half a second if there are none.
            yield return Wait.Seconds(items.Length > 0 ? before : nothing);
            passed.Active = items.Length == 0;
            found.Active = items.Length > 0;
            if (items.Length == 0) yield break;
            var sign = found.Find<Picture>("MultiGet");
            Looks.Multiple(sign, 0);
            yield return Reveal.All(this, cells, items, item => item);
            Looks.Multiple(sign, Player.CheckMultiGetState(0, false));
            yield return Wait.Seconds(Reveal.Seen);
        }
        finally { if (!IsDisposed) leave.Interactable = true; }
    }

    [Click("")] void OnClickClose() => Leave();
}
