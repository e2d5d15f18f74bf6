namespace Velmora.Game;

// What the last change has brought: to the line-up, to the chosen hero, and what has come together or fallen apart with it.
partial class UITeamChoosePage
{
    const int mostChanges = 6;
    const float told = 2.4f;

    [Widget(middle + "GrpPropertyChange")] readonly Node change = null!;
    [Widget(bottom + "ImgFight/Row/GrpFightUp")] readonly Label lblFightUp = null!;

    Cells<KeyValuePair<int, float>> changes = null!;
    Cells<string> news = null!;
    // As the player last saw it, with nothing over it.
    Glance? seen;

    void BindChanges()
    {
        changes = Cells<KeyValuePair<int, float>>(middle + "GrpPropertyChange/GrpProperty", gain => gain.Key, (cell, gain) =>
            cell.Node.Get<Label>()?.Text = PlayerActorUtil.GetAttrName(gain.Key) + " " + FontColorInfo.Coloured(
                Stat.Amount(gain.Key, HeroSheet.Counted(gain.Key, gain.Value)), gain.Value > 0 ? ColorInfo.green : ColorInfo.red));
        news = Cells<string>(middle + "GrpPropertyChange/GrpSuit", line => line, (cell, line) => cell.Node.Get<Label>()?.Text = line);
    }

    protected internal override void SeenAgain()
    {
        var before = seen;
        base.SeenAgain();
        Tell(before);
        ShineOnCaptain();
    }

    /// <summary>Something has changed. What changes on another page is told when this one is seen again.</summary>
    void ShowChange()
    {
        Refresh();
        if (IsOwn) RedPointMgr.Changed(ERD_TEAM_TOP);
        Tell(seen);
    }

    /// <summary>By how much the line-up has become stronger or weaker since then.</summary>
    void Tell(Glance? before)
    {
        if (before is null || !IsTopPage) return;
        var now = seen = new(Team, Hero);
        var by = now.Power - before.Power;
        var gains = now.Gains(before).Take(mostChanges).ToArray();
        string[] lines = [.. now.News(before)];
        if (by == 0 && gains.Length == 0 && lines.Length == 0) return;
        change.Find("GrpFighting")?.Active = by != 0;
        FillText(change, "GrpFighting/Row/Value", Toned.Change(by));
        lblFightUp.Text = Toned.Change(by);
        if (now.Hero is { } hero && hero == before.Hero) CelebrateMaster(hero, before.Gear, now.Gear);
        if (by != 0) ReActiveGoForTime(lblFightUp.Node, told);
        changes.Show(gains);
        news.Show(lines);
        change.Active = true;
        var seconds = string.Concat(change.Below<Label>().Select(label => label.Shown)).ReadingTime(told);
        // Its movement takes all the time that it has.
        change.Get<Animator>()?.Speed = told / seconds;
        ReActiveGoForTime(change, seconds);
    }

    /// <summary>The line-up and its chosen hero at one moment.</summary>
    sealed class Glance(FightTeamPrefab? team, PlayerActor? hero)
    {
        // Whole, as they are read on all pages.
        readonly int[] attributes = [.. Enumerable.Range(0, PlayerActor.s_AttrNum + 1)
            .Select(id => id == 0 ? 0 : (int)(hero?.GetAttr(id) ?? 0))];
        readonly Dictionary<int, int> sets = hero?.EquipmentNew?.GroupNum.ToDictionary(set => set.Key, set => set.Value) ?? [];
        readonly int comfort = hero?.AdjutantData?.CurrentTrainMasterLevel ?? 0,
            stars = hero?.AdjutantData?.CurrentStarMasterLevel ?? 0;
        readonly HashSet<int> makers = [.. (hero?.EquipmentNew?.CurEquipItem ?? []).Select(piece => piece?.ExclusiveFellowID ?? 0)
            .Where(maker => maker != 0)];

        public int Power { get; } = team?.CombatPower ?? 0;
        public int Gear { get; } = hero?.EquipmentNew?.CurrentMasterLevel ?? 0;
        public PlayerActor? Hero => hero;

        /// <summary>Somebody else has not grown.</summary>
        public IEnumerable<KeyValuePair<int, float>> Gains(Glance before) => before.Hero != hero ? [] :
            allAttributes.Select(id => KeyValuePair.Create(id, (float)(attributes[id] - before.attributes[id])))
                .Where(gain => gain.Value != 0);

        public IEnumerable<string> News(Glance before)
        {
            if (hero is null) yield break;
            var same = before.Hero == hero;
            if (makers.Contains(hero.ID))
            {
                if (!same || !before.makers.Contains(hero.ID)) yield return hero.Name + KeywordsMgr.T("MSG_EXCLUSIVE_ACTIVE");
            }
            else if (!same && before.Hero is { } gone && makers.Contains(gone.ID))
                yield return gone.Name + KeywordsMgr.T("MSG_EXCLUSIVE_NOT_ACTIVE");
            if (!same) yield break;
            foreach (var (set, worn) in sets)
                // Each second piece awakes something.
                if (worn / 2 > before.sets.GetValueOrDefault(set) / 2
                    && DataTableMgr.Instance.GetEquipGroupTable(set)?.EquipGroupName is { } name)
                    yield return worn == FellowEquipNew.EQUIPMENT_MAX ? KeywordsMgr.T("MSG_ACTIVE").Fill(name)
                        : KeywordsMgr.T("MSG_EQUIP_ACTIVE_NUM").Fill(name, worn / 2 * 2);
            if (Gear != before.Gear) yield return Step("MSG_EQUIP_MASTER_LEVEL", before.Gear, Gear);
            if (comfort != before.comfort) yield return Step("MSG_MASTER_ADJUTANT_TRAIN_LEVEL", before.comfort, comfort);
            if (stars != before.stars) yield return Step("MSG_MASTER_ADJUTANT_STAR_LEVEL", before.stars, stars);
        }
        static string Step(string text, int before, int now) =>
            KeywordsMgr.T(text).Fill($"{before} > <color={(now > before ? ColorInfo.green : ColorInfo.red)}>{now}</color>");
    }
}
