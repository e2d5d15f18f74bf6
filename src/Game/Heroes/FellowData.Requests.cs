using Velmora.Wire;

namespace Velmora.Game;

partial class FellowData
{
    // One at a time.
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    /// <summary>For a wish that must not be lost while something else is asked.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);

    public void RequestFellowList()
    {
        if (gate.Busy) return;
        if (IsGotFellowList) Gate.Known(EID_FELLOW_LIST_INFO); else gate.Send("get_fellow_list", null, Take, done: EID_FELLOW_LIST_INFO);
    }

    /// <summary>The player has risen, so heroes with full experience can too. 1 busy, 2 when there is none.</summary>
    public int RequestAutoLevelUpFellowList() => gate.Busy ? 1 : ExpOverflowFellowIDs.Count == 0 ? 2
        : gate.Send("auto_up_fellow_list_lv", [JsonValue.ListOf(ExpOverflowFellowIDs.Select(id => (JsonValue)id))], reply =>
        {
            var risen = ProtoFellowInfo.ParseArray(reply);
            ExpOverflowFellowIDs.Clear();
            foreach (var news in risen)
                if (GetFellow(news.fellow_id) is { valid: true } hero)
                    SetGrowth(hero, news.lv, news.exp);
                else Log.e("玩家拥有的英雄 {0} 无效", news.fellow_id);
        }, done: EID_UI_FELLOW_REFRESH);

    // Skill points grow with time, up to what the VIP level allows.
    int skillPoints;
    bool skillPointsKnown;
    public long SkillPointLastRefreshTime { get; set; }
    public int BuyCount { get; private set; }
    public long BuyTime { get; private set; }
    static RoleVipLevelTable? Privileges => DataTableMgr.Instance.GetRoleVipLevelTable(GameMgr.Player.VIPLv);
    static int MostPoints => Privileges?.SkillRecovery ?? 10;
    static long Now => (long)TimeSync.ServerTimeSeconds;
    public int SkillPoint
    {
        get => (int)Math.Min(MostPoints, skillPoints + (Now - SkillPointLastRefreshTime) / PurchaseRules.SkillPointTime);
        set => skillPoints = value;
    }

    public void ReSetSkillPointState() => skillPointsKnown = false;
    void AskForSkillPointsAgain()
    {
        ReSetSkillPointState();
        RequestSkillPointStatus();
    }

    public void RequestSkillPointStatus()
    {
        if (gate.Busy) return;
        if (skillPointsKnown) { Gate.Known(EID_SKILL_POINT_INFO); return; }
        gate.Send<SkillPointState>("skill_status", null, told =>
        {
            (SkillPointLastRefreshTime, BuyCount, BuyTime, skillPoints) = (told.Since, told.Bought, told.BoughtAt, told.Points);
            skillPointsKnown = true;
            if (SkillPointLastRefreshTime + MostPoints * PurchaseRules.SkillPointTime < Now) SkillPointLastRefreshTime = 0;
        }, done: EID_SKILL_POINT_INFO, mode: BodyMode.Xor);
    }

    /// <summary>One for each level, at once; the answer brings what is left.</summary>
    internal bool TakeSkillPoint()
    {
        if (SkillPoint < 1) return false;
        if (SkillPoint == MostPoints) (SkillPointLastRefreshTime, skillPoints) = (Now, MostPoints);
        skillPoints--;
        return true;
    }
    /// <summary>The server has refused what they were taken for.</summary>
    internal void TakeBackSkillPoint() => skillPoints++;

    /// <summary>Says when the next comes; patrons can have more at once.</summary>
    internal void OfferSkillPoints()
    {
        var minutes = (PurchaseRules.SkillPointTime - (Now - SkillPointLastRefreshTime) % PurchaseRules.SkillPointTime + 59) / 60;
        if (Privileges is not { BuySkillCnt: > 0 }) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_SKILL_POINTS_NONE").Fill(minutes));
        else UIManager.Instance.Confirm(KeywordsMgr.T("MSG_SKILL_POINTS_BUY")
            .Fill(minutes, PurchaseRules.SkillPoints, PurchaseRules.SkillPointsPrice), RequestBuySkillPoint, "BTN_YES", "BTN_NO");
    }

    /// <summary>After a skill has risen.</summary>
    internal void SpendSkillPoints(int left, long refreshTime)
    {
        SkillPointLastRefreshTime = SkillPoint == MostPoints ? Now : refreshTime;
        skillPoints = left;
    }

    public void RequestBuySkillPoint()
    {
        if (gate.Busy) return;
        if (Privileges is not { BuySkillCnt: > 0 }) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_VIP_SKILL_CHARGE_TIME_LIMIT"));
        else if (SkillPoint > 0) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_FELLOWINFO_WRONG_SKILLPOINT"));
        else if (GameMgr.Player.Credit < PurchaseRules.SkillPointsPrice) UITipsMgr.Instance.OfferGlints();
        else Asking.Aloud(() => gate.Send<SkillPointsBought>("buy_skill_point", JsonValue.List(), bought =>
        {
            (skillPoints, GameMgr.Player.Credit) = (bought.Points, bought.Glints);
            BuyCount++;
        }, done: EID_SKILL_POINT_INFO));
    }

    public int LastAddedActorID { get; private set; }
    /// <summary>Makes a hero of souls. 1 busy, 2 when there are too few or he is here already.</summary>
    public int RequestAddFellow(int id)
    {
        if (GetFellowNotHave(id) is not { } wanted)
        {
            Log.e("[FellowData::RequestAddFellow] has not fellow id {0}", id);
            return 2;
        }
        if (gate.Busy) return 1;
        if (wanted.Soul < wanted.SoulToFellow)
        {
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_ITEM_SOUL_NOT_ENOUGH"));
            return 2;
        }
        LastAddedActorID = id;
        return gate.Send<HeroJoined>("add_fellow", [id], joined =>
        {
            var hero = PlayerActor.CreatePlayerActor(id);
            (hero.Level, hero.Exp, hero.Star, hero.Quality) = (joined.Level, joined.Exp, joined.Star, joined.Quality);
            SetSkills(hero, joined.Skills);
            AddFellow(hero);
            Intake.Apply(joined.Changes);
        }, done: EID_UI_FELLOW_GET);
    }
}
