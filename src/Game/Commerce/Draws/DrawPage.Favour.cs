using System.Collections;

namespace Velmora.Game;

// The bar of hearts. What a round has earned is added to it when the player comes back to the counter.
partial class DrawPage
{
    const string full = "EFX_drawcardUI_hero_s_loop_prefab", fullHeart = "fx_uishaoguang_aixin_perfab";
    const float each = 0.5f;

    [Widget("GrpFriend")] readonly Node friends = null!;
    [Widget("GrpFriend/GreHeart")] readonly Node hearts = null!;
    [Widget("GrpFriend/BtnS")] readonly Button btnChoose = null!;

    readonly Queue<int> mFavourableQueue = [];
    int mCurrentFavourable;
    bool gaining;

    protected abstract int Favour { get; }
    /// <summary>The threshold that so much favour is measured against.</summary>
    protected abstract int Needed(int favour);
    /// <summary>What a draw usually earns.</summary>
    protected abstract int LeastGain { get; }

    protected void FillFriendPart()
    {
        // The bar waits for the gains of the last round, whatever else there is to fill meanwhile.
        if (Drawing || gaining || mFavourableQueue.Count > 0) return;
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
        foreach (var (place, heart) in all.Index())
        {
            heart.Find<Picture>("Mask/Blood")?.Part = filled - place;
            Glow(fullHeart, heart, filled >= place + 1);
        }
        Glow(full, btnChoose.Node, needed > 0 && favour >= needed);
        return all.ElementAtOrDefault(Math.Clamp((int)filled, 0, all.Length - 1));
    }

    void Glow(string effect, Node at, bool on) { if (on) ShowEffect(effect, at); else at.Find(effect)?.Active = false; }

    /// <summary>Gains that nobody has looked at are in the bar when the next round begins.</summary>
    void ForgetGains(int favour)
    {
        mFavourableQueue.Clear();
        FillFavour(favour);
    }

    /// <summary>Before the first gain is seen.</summary>
    protected virtual void Cheer() { }

    IEnumerator ShowCritEffect()
    {
        if (gaining) yield break;
        gaining = true;
        if (mFavourableQueue.Count > 0) Cheer();
        while (!Drawing && mFavourableQueue.TryDequeue(out var gain) && mCurrentFavourable + gain <= Favour)
        {
            var heart = FillFavour(mCurrentFavourable + gain);
            FillText(heart, "Text", (gain > LeastGain ? KeywordsMgr.T("MSG_FELLOWINFO_CRIT") : "") + $"+{gain}");
            ReActiveGoForTime(heart?.Find("Text"), each);
            yield return Wait.Seconds(each);
            // Nobody gains anything behind another page.
            while (!IsShow) yield return null;
        }
        gaining = false;
        if (Drawing) yield break;
        mFavourableQueue.Clear();
        FillFriendPart();
    }
}
