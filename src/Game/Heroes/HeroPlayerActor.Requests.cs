namespace Velmora.Game;

// Growth that the server decides. Each request gives 0 when it was sent, 1 when the hero is busy, otherwise why not.
partial class HeroPlayerActor
{
    const int resetQuality = 1, resetLevel = 2, resetPotential = 3, resetSkill = 4;

    readonly Gate growth = new(opensOnLoss: true), potions = new(opensOnLoss: true), skillUp = new(opensOnLoss: true) { Pause = 0.3f };

    public override bool IsRequesting { get => growth.Busy; set => growth.Busy = value; }
    public override bool RequestingUsePotion => potions.Busy;

    static JsonValue Counts(IEnumerable<VirtualItem> items) => JsonValue.ListOf(items.Select(item => JsonValue.List(item.ID, item.Count)));

    int[] changedSlots = [];
    /// <summary>The slots that the last strengthening of everything has changed.</summary>
    public override int[] LevelUpedEquipPos => [.. changedSlots];

    /// <summary>Strengthens all that he wears as far as it can be paid. 0 also while he is busy.</summary>
    public override int RequestAllEquipUp()
    {
        if (growth.Busy) return 0;
        EquipmentNew.BeforeMasterLevel = EquipmentNew.CurrentMasterLevel;
        var worn = EquipmentNew.CurEquipItem.OfType<EquipItemNew>()
            .Select(piece => (piece.EquipID, Answer: piece.CanEquipLevelUp())).ToArray();
        var ready = worn.Where(piece => piece.Answer == 0).Select(piece => (JsonValue)piece.EquipID).ToArray();
        if (ready.Length == 0)
        {
            EventMgr.Raise(EID_EQUIP_ALL_UP);
            return new[] { 2, 3 }.FirstOrDefault(reason => worn.Any(piece => piece.Answer == reason), 1);
        }
        SaveCurrentAttr();
        return growth.Send<GearAllRaised>("auto_equip_levelup_enchant", JsonValue.List(ready), raised =>
        {
            var slots = new List<int>();
            Each(raised.Levels, (piece, level) => piece.EquipLevel = level);
            Each(raised.Refines, (piece, count) => piece.EquipRefineCount = count);
            changedSlots = [.. slots];
            Intake.Apply(raised.Changes);
            EquipmentNew.SetMasterLevel();
            EquipmentNew.RefreshAttr(false);
            CalcDeltaAttr();

            void Each(GearStep[] changes, Action<EquipItemNew, int> apply)
            {
                foreach (var change in changes)
                {
                    if (Player.Equip.GetEquipItemByEquipID(change.Piece) is not { } piece) continue;
                    apply(piece, change.Reached);
                    if (!slots.Contains(piece.EquipSeq - 1)) slots.Add(piece.EquipSeq - 1);
                }
            }
        }, done: EID_EQUIP_ALL_UP);
    }

    public override int RequestStarUp()
    {
        if (!CanStarUp(false)) return 2;
        if (growth.Busy) return 1;
        var risen = false;
        SaveCurrentAttr();
        return growth.Send<HeroStar>("up_fellow_star", [ID, Star + 1], reply =>
        {
            Intake.Apply([reply.Souls]);
            risen = reply.Star != Star;
            Star = reply.Star;
            Player.Gold = reply.Gulls;
            // Whoever has a bond with him is stronger too, also among those who stay ashore.
            foreach (var friend in Roster.GetAllFellow()) friend.DataDirty = true;
            CalcDeltaAttr();
        }, ended: code => EventMgr.Raise(risen ? EID_FELLOW_STAR_UP : EID_FELLOW_ANGLE_UP, code));
    }

    /// <summary>Requests of this kind may follow each other; only another growth stops them.</summary>
    public override int RequestLevelUp(int exp, int level, List<VirtualItem> items, int max)
    {
        if (items.Count == 0)
        {
            const int shortTale = 200;
            UITipsMgr.Instance.ShowBuyItemDlg(shortTale);
            return 2;
        }
        if (growth.Busy) return 1;
        SaveCurrentAttr();
        return new Gate().Send<HeroLearnedMuch>("auto_fellow_level", [ID, level, exp, Counts(items), max],
            learned => Grow(learned.Level, learned.Exp, learned.Changes), done: EID_UI_FELLOW_REFRESH);
    }

    public override int RequestUsePotion(VirtualItem[]? items)
    {
        if (potions.Busy) return 1;
        if (items is not { Length: > 0 })
        {
            EventMgr.Raise(EID_USE_POTION);
            return 2;
        }
        SaveCurrentAttr();
        return potions.Send<HeroLearned>("up_fellow_exp_more", [ID, Counts(items)],
            learned => Grow(learned.Level, learned.Exp, learned.Changes), done: EID_USE_POTION);
    }

    void Grow(int level, int exp, ProtoItemInfo[] used)
    {
        Intake.Apply(used);
        StoryTeller.Instance.Keep(StoryTeller.Tales);
        Roster.SetGrowth(this, level, exp);
        ResetData.ResetGotDataFlag();
        CalcDeltaAttr();
    }

    public override int RequestQualityUp()
    {
        if (growth.Busy) return 1;
        SaveCurrentAttr();
        return growth.Send<HeroQuality>("grow_fellow", [ID, Quality + 1], reply =>
        {
            Intake.Apply(reply.Changes);
            Quality = reply.Quality;
            // With these ranks a skill awakes.
            if ((QualityRank switch { 3 => AutoSkill03, 4 => AutoSkill04, _ => null }) is { Level: < 1 } awoken) awoken.Level = 1;
            ResetData.ResetGotDataFlag();
            CalcDeltaAttr();
        }, done: EID_UI_FELLOW_QUALITY_UP);
    }

    /// <param name="skillInSeq">How many levels each skill is to rise.</param>
    public override int RequestSkillUp(int[]? skillInSeq)
    {
        if (skillUp.Busy) return 1;
        if (skillInSeq is not { Length: >= AUTO_SKILL_COUNT })
        {
            UIManager.Instance.MessageDialog(KeywordsMgr.T("MSG_FELLOWINFO_SKILLPOINT_ERROR"), KeywordsMgr.T("BTN_OK"), null, false);
            return 2;
        }
        var first = Array.FindIndex(skillInSeq, levels => levels > 0);
        var answer = skillUp.Send<HeroSkills>("up_fellow_skill",
            [ID, JsonValue.ListOf(skillInSeq.Select(levels => (JsonValue)levels))], reply =>
        {
            Intake.Apply(reply.Changes);
            for (var seq = 0; seq < Math.Min(reply.Levels.Length, AUTO_SKILL_COUNT); seq++)
                if (GetSkill(seq) is { } skill) skill.Level = reply.Levels[seq];
            Roster.SpendSkillPoints(reply.Points, reply.Since);
            ResetData.ResetGotDataFlag();
            CalcDeltaAttr();
        }, ended: code => EventMgr.Raise(EID_UI_SKILLUP_REFRESH, new object[] { code, first }));
        // Whoever asks too soon asks again and again, while a page still shows what the last rise has changed.
        if (answer == RPCCallRecord.Sent) SaveCurrentAttr();
        return answer;
    }

    /// <summary>What the last reset has reset, and given back.</summary>
    public int GetOperateFuncType { get; private set; }
    public List<VirtualItem> ResetRewards { get; private set; } = [];

    /// <param name="functionType">1 quality, 2 level, 3 potential, 4 skills.</param>
    /// <param name="resetType">Free or in full, as the page offers it.</param>
    public override int RequestReset(int functionType, int resetType)
    {
        if (growth.Busy) return 1;
        SaveCurrentAttr();
        return growth.Send<HeroReset>("fellow_reset", [ID, functionType, resetType], reply =>
        {
            GetOperateFuncType = functionType;
            // The price first: what comes back may be glints, too.
            Player.Credit = reply.Glints;
            ResetRewards = RewardProcess.TransformProtoItemInfoArrayToVirtualItemList(Intake.Take(reply.Changes).Items);
            switch (functionType)
            {
                case resetQuality: Quality = 1; ResetData.ResetQualityBackData(); break;
                case resetLevel: (Level, Exp) = (1, 0); ResetData.ResetLevelBackData(); break;
                case resetPotential: PotentialData.ResetAttr(); ResetData.ResetPotentialBackData(); break;
                case resetSkill: ResetSkill(); ResetData.ResetSkillBackData(); break;
            }
            CalcDeltaAttr();
        }, done: EID_FELLOW_RESET);
    }
}
