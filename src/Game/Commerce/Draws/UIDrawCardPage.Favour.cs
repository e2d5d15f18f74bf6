/*
 * Fills the hearts and replays a round's gains on them. mCurrentFavourable is what the bar shows,
 * which may lag behind Tavern.TotalFavourableExp while gains wait in mFavourableQueue.
 * ShowCritEffect takes them one by one through FillFavour, and FillFriendPart drops the rest and
 * jumps to the true total.
 */
using System.Collections;

namespace Velmora.Game;

// The bar of hearts. What a round has earned is added to it when the player comes back to the counter.
partial class UIDrawCardPage
{
    const string full = "EFX_drawcardUI_hero_s_loop_prefab";
    const float each = 0.5f;

    [Widget("GrpFriend")] readonly Node friends = null!;
    [Widget("GrpFriend/GreHeart")] readonly Node hearts = null!;
    [Widget("GrpFriend/BtnS")] readonly Button btnChoose = null!;

    readonly Queue<int> mFavourableQueue = [];
    int mCurrentFavourable;

    void FillFriendPart()
    {
        mFavourableQueue.Clear();
        FillFavour(Tavern.TotalFavourableExp);
        foreach (var heart in hearts.Children) heart.Find("Text")?.Active = false;
    }

    /// <returns>The heart that is being filled.</returns>
    Node? FillFavour(int favour)
    {
        mCurrentFavourable = favour;
        var needed = Tavern.GetCurrentFavourableMaxValue(favour);
        FillText(friends, "Amount", $"{favour}/{needed}");
        var all = hearts.Children.ToArray();
        // With 5 hearts, 250 of 1000 gives 1.25: the hearts get 1.25, 0.25, −0.75 and less, and
        // the second is returned. A full bar would point past the last heart, hence the clamp
        // below.
        var filled = needed > 0 ? (float)favour / needed * all.Length : 0;
        foreach (var (place, heart) in all.Index()) heart.Find<Picture>("Mask/Blood")?.Part = filled - place;
        var enough = needed > 0 && favour >= needed;
        if (enough) ShowEffect(full, btnChoose.Node); else btnChoose.Node.Find(full)?.Active = false;
        return all.ElementAtOrDefault(Math.Clamp((int)filled, 0, all.Length - 1));
    }

    IEnumerator ShowCritEffect()
    {
        var least = Tavern.GetBaseFavourableCount(LotteryData.TypeDiamondOne);
        // A new round stops the replay before another gain is taken, and a gain that would
        // overshoot the total ends it.
        while (!drawing && mFavourableQueue.TryDequeue(out var gain) && mCurrentFavourable + gain <= Tavern.TotalFavourableExp)
        {
            var heart = FillFavour(mCurrentFavourable + gain);
            FillText(heart, "Text", (gain > least ? KeywordsMgr.T("MSG_FELLOWINFO_CRIT") : "") + $"+{gain}");
            ReActiveGoForTime(heart?.Find("Text"), each);
            yield return Wait.Seconds(each);
        }
        if (!drawing) FillFriendPart();
    }
}
