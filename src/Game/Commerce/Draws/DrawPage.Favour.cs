using System.Collections;

namespace Velmora.Game;

// The bar of hearts. What a round has earned is added to it when the player comes back to the counter.
partial class DrawPage
{
    const string full = "EFX_drawcardUI_hero_s_loop_prefab", burst = "EFX_DrawCard_aixin_perfab";
    const float each = 0.5f;

    [Widget("GrpFriend")] readonly Node friends = null!;
    [Widget("GrpFriend/GreHeart")] readonly Node hearts = null!;
    [Widget("GrpFriend/BtnS")] readonly Button btnChoose = null!;

    readonly Queue<int> mFavourableQueue = [];
    int mCurrentFavourable;

    protected abstract int Favour { get; }
    /// <summary>The threshold that so much favour is measured against.</summary>
    protected abstract int Needed(int favour);
    /// <summary>What a draw usually earns.</summary>
    protected abstract int LeastGain { get; }

    protected void FillFriendPart()
    {
        // While a round is going on, the bar waits for its gains.
        if (Drawing) return;
        mFavourableQueue.Clear();
        FillFavour(Favour);
        foreach (var heart in hearts.Children) heart.Find("Text")?.Active = false;
    }

    /// <returns>The heart that is being filled.</returns>
    Node? FillFavour(int favour)
    {
        mCurrentFavourable = favour;
        var needed = Needed(favour);
        FillText(friends, "Amount", $"{favour}/{needed}");
        var all = hearts.Children.ToArray();
        var filled = needed > 0 ? (float)favour / needed * all.Length : 0;
        foreach (var (place, heart) in all.Index()) heart.Find<Picture>("Mask/Blood")?.Part = filled - place;
        var enough = needed > 0 && favour >= needed;
        if (enough) ShowEffect(full, btnChoose.Node); else btnChoose.Node.Find(full)?.Active = false;
        return all.ElementAtOrDefault(Math.Clamp((int)filled, 0, all.Length - 1));
    }

    IEnumerator ShowCritEffect()
    {
        if (mFavourableQueue.Count > 0) ShowEffect(burst, friends, 1);
        while (!Drawing && mFavourableQueue.TryDequeue(out var gain) && mCurrentFavourable + gain <= Favour)
        {
            var heart = FillFavour(mCurrentFavourable + gain);
            FillText(heart, "Text", (gain > LeastGain ? KeywordsMgr.T("MSG_FELLOWINFO_CRIT") : "") + $"+{gain}");
            ReActiveGoForTime(heart?.Find("Text"), each);
            yield return Wait.Seconds(each);
        }
        FillFriendPart();
    }
}
