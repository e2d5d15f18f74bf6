namespace Velmora.Game;

// The stages on the map, and what is said there.
partial class UIDungeonChoosePage
{
    const float bubbleEdge = 6, chartWidth = 948, bubbleStays = 4, nextBubble = 3, nodeSize = 56, wayWidth = 64;

    Cells<DungeonItem> stages = null!;
    /// <summary>The next fill looks for the stage to begin with.</summary>
    bool choosesAnew = true;

    void PrepareStages()
    {
        stages = Cells<DungeonItem>("GrpChapterDetail/Mask/List", stage => stage.Id, FillDungeon, "dungeon");
        PrepareInfo();
    }

    void FillDungeonList()
    {
        if (choosesAnew || CurScene.CurrentDungeon is null) CurScene.CurrentDungeon = First();
        choosesAnew = false;
        stages.Show(CurScene.DungeonItems, selected: CurScene.CurrentDungeon?.Id);
        FillEnemyInfo();
    }

    /// <summary>The one that was asked for, else the next to win, else the first that could go better.</summary>
    DungeonItem? First() => CurScene.GetDungeonItem(mCurDungeon) ?? CurScene.GetDungeonByTurn(Scenes.CurrentTurn)
        ?? Array.Find(CurScene.DungeonItems, stage => stage.Star < StageRules.FullStars) ?? CurScene.DungeonItems.LastOrDefault();

    void FillDungeon(Cell cell, DungeonItem stage)
    {
        cell.Node.NeedBox().PlaceAt(stage.PosX - nodeSize / 2, stage.PosY - nodeSize / 2, nodeSize, nodeSize);
        var (open, next) = (stage.IsOpen(Scenes.CurrentTurn, storm: mSceneType != common), stage.Turn == Scenes.CurrentTurn);
        cell.Text("GrpAnime/LblName", open && !stage.IsBossDungeon ? cell.Index + 1 : "");
        cell.Show("GrpAnime/GrpNow", open && next);
        var face = (mSceneType, stage.DungeonType) switch
        {
            (common, EnumInfo.DungeonMonsterType.Common) => EnumInfo.DungeonShowImageName.Dungeon_normal,
            (common, EnumInfo.DungeonMonsterType.Elite) => EnumInfo.DungeonShowImageName.Dungeon_normal_small_boss,
            (common, _) => EnumInfo.DungeonShowImageName.Dungeon_normal_boss,
            (_, EnumInfo.DungeonMonsterType.Boss) => EnumInfo.DungeonShowImageName.Dungeon_eliteboss,
            _ => EnumInfo.DungeonShowImageName.Dungeon_elite,
        };
        var picture = cell["GrpAnime/ImgBG"]?.Get<Picture>();
        Looks.Put(picture, EnumInfo.DungeonShowImageName.Dungeon_altas_package,
            cell.Chosen ? face + EnumInfo.DungeonShowImageName.Selected_suffix : face);
        picture?.Grey = !open;
        cell.Show("GrpAnime/ImgBoss", stage.IsBossDungeon);
        cell.Show("GrpAnime/GrpLock", !open && !stage.IsBossDungeon);
        cell.Show("GrpAnime/GrpUnlock", open);
        if (stage.MonsterList is [.., var foe])
            Looks.Put(cell["GrpAnime/GrpUnlock/ImgHead"]?.Get<Picture>(), Looks.Heroes, $"hicon-{stage.GetShowShowMonster(foe)}");
        for (var star = 0; star < StageRules.FullStars; star++) cell.Show($"GrpAnime/GrpUnlock/GrpStar/StarBG{star}", star < stage.Star);
        FillRelation(cell, stage);
        cell.Tap(() => OnClickButtonDungeon(stage, open));
    }

    /// <summary>
    /// A drop for which this stage is worth a fight: souls of a hero who would
    /// complete a bond, or a scroll of what only one of the line-up can wear.
    /// </summary>
    void FillRelation(Cell cell, DungeonItem stage)
    {
        const int exclusive = 1, bond = 2, first = 3;
        var (mark, shown) = (0, 0);
        var firstWin = stage.HasPassed == 0 && stage.FirstDropList.Length > 0;
        var team = Player.FightTeamData.Shown;
        foreach (var drop in stage.CurDropList)
        {
            if (firstWin) mark = first;
            if (drop.Type == (int)EItemType.SOUL)
            {
                shown = drop.ID;
                if (mark <= exclusive && Player.FightTeamData.Misses(drop.ID)) mark = bond;
            }
            else if (drop.Type == (int)EItemType.EQUIP_CONBINE_SCROLL)
            {
                if (shown == 0) shown = drop.ID;
                if (mark == 0 && DataTableMgr.Instance.GetEquipCombineNewTable(shown) is { } row
                    && new EquipItemNew(row.CombineTargetID, 1).ExclusiveFellowID is > 0 and var owner
                    && team?.Actors.Any(hero => hero?.ID == owner) == true) mark = exclusive;
            }
        }
        cell.Show("GrpAnime/GrpRelation", shown != 0);
        if (shown == 0 || VirtualItem.Creator(shown) is not { } item) return;
        Looks.Icon(cell["GrpAnime/GrpRelation/ImgIcon"]?.Get<Picture>(), item);
        Looks.Frame(cell["GrpAnime/GrpRelation/ImgFrame"]?.Get<Picture>(), item);
        cell.Show("GrpAnime/GrpRelation/Image", mark != 0);
        if (mark != 0) Looks.Put(cell["GrpAnime/GrpRelation/Image"]?.Get<Picture>(), "res/atlas_newcommon",
            mark switch { exclusive => "mark_text_zhuanshu", bond => "mark_text_jiban", _ => "mark_text_shoudiao" });
    }

    void OnClickButtonDungeon(DungeonItem stage, bool open)
    {
        if (IsFighting) return;
        if (!open && stage.Turn != Scenes.CurrentTurn)
        {
            // An elite stage names the one of the fair chapter that it follows.
            Pages.MessagePopUp(stage.Turn == Scenes.CurrentTurn + 1 && stage.GetPreDungeon() is { } before
                ? KeywordsMgr.T("MSG_DUNGEONCHOOSE_UNLOCK_CONDITION").Fill(before.Name) : stage.UnlockDescription);
            return;
        }
        CurScene.CurrentDungeon = stage;
        stages.Select(stage.Id);
        FillEnemyInfo();
        if (mSceneType == elite || stage.Turn == Scenes.CurrentTurn) ShowDialog(mSceneType == elite);
    }

    // Now and then somebody calls from a stage.

    readonly List<int> mBossDungeonList = [];
    bool mTipShowing, justOpen;
    float time;

    /// <summary>The bosses of a storm whom the player has reached.</summary>
    void FetchBossDungeon()
    {
        mBossDungeonList.Clear();
        if (mSceneType == elite)
            mBossDungeonList.AddRange(CurScene.DungeonItems.Index()
                .Where(stage => stage.Item.IsBossDungeon && stage.Item.Turn <= Scenes.CurrentTurn && stage.Item.UnLocked())
                .Select(stage => stage.Index));
    }

    protected override void OnFrame()
    {
        if (!IsShow) return;
        time += World.Current.Clock.Delta;
        if (justOpen) { justOpen = false; ShowDialog(false); }
        else if (mTipShowing && time >= bubbleStays) HideDialog();
        else if (!mTipShowing && time >= nextBubble) ShowDialog(false);
    }

    void ShowDialog(bool clicked)
    {
        HideDialog();
        var index = 0;
        string text;
        if (mSceneType == elite)
        {
            if (mBossDungeonList.Count == 0) return;
            index = mBossDungeonList[World.Current.Platform.Random.Next(0, Math.Max(mBossDungeonList.Count - 1, 1))];
            // The first part answers a touch.
            var parts = CurScene.DungeonItems[index].Dialog.Split('|');
            text = clicked ? parts[0] : parts[^1];
        }
        else if (mSceneType == common && CurScene.TryGetNextFightDungeon(out index) is { } next) text = next.Dialog;
        else return;
        if (text.Length == 0 || stages.CellOf(index)?.Find("GrpAnime/GrpSpeak") is not { } bubble) return;
        bubble.Active = mTipShowing = true;
        FillText(bubble, "LblContent", text);
        // At the edge of the chart, and beside the ways to other chapters, it leans inwards, and still points at who speaks.
        float Taken(Button way) => way.Node.IsActive
            && MathF.Abs(Interface.OnCanvas(way.Node).MidY - Interface.OnCanvas(bubble).MidY) < nodeSize ? wayWidth : 0;
        var reach = bubble.Get<FitText>() is { Label: { } words } fit
            ? Math.Min(words.WantedWidth, fit.Most) / 2 + fit.Padding.Left + bubbleEdge : 0;
        var stands = stages.CellOf(index)!.NeedBox().Place.X;
        var inwards = MathF.Max(0, reach + Taken(btnLast) - stands) - MathF.Max(0, stands + reach - chartWidth + Taken(btnNext));
        foreach (var (part, x) in new[] { (bubble, inwards), (bubble.Find("Tail")!, -inwards) })
            part.NeedBox().Place = part.NeedBox().Place with { X = x };
        bubble.Parent?.Parent?.MoveToLast();
    }

    void HideDialog()
    {
        (time, mTipShowing) = (0, false);
        for (var i = 0; i < stages.Items.Count; i++) stages.CellOf(i)?.Find("GrpAnime/GrpSpeak")?.Active = false;
    }
}
