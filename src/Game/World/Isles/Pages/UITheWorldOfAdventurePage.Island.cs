using System.Numerics;

namespace Velmora.Game;

// An island from near: its land moves with the finger, and its stages stand on it.
partial class UITheWorldOfAdventurePage
{
    const float leastX = -1280, pace = 1000, shownFor = 3, silentFor = 7;
    /// <summary>So far from the left edge the next stage stands: what he says has room, and so have those behind him.</summary>
    const float aside = 400;

    /// <summary>By the place of the island; a land that was seen once stays at hand.</summary>
    readonly Dictionary<int, Node> lands = [];
    CaptainPortrait? portrait;
    /// <summary>What others shout over the boss of the island.</summary>
    DanmuManager shouts = null!;
    AdventureMapSpeedRate[] layers = [];
    /// <summary>Where the land is going by itself, as its first layer with ends counts it.</summary>
    float? goal;
    Node? bubble;
    double saying;

    void OpenSubMap(int place)
    {
        near = place;
        if (lands.ContainsKey(place)) { ShowInfoSubMap(); return; }
        Load.One(package, $"Map{place}", under: Template).For(this, land =>
        {
            if (land is null) { near = -1; return; }
            if (!lands.TryAdd(place, land)) { land.Destroy(); return; }
            // Over the chart, and below everything else.
            land.Index = 1;
            land.NeedBox().Fill();
            land.Need<DragListener>().Dragged.Add(touch => { goal = null; Move(touch.Delta.X, gently: true); });
            land.Active = near == place;
            if (near == place) ShowInfoSubMap();
        });
    }

    void ShowInfoSubMap()
    {
        if (Here is not { } island) return;
        spyglass.Active = true;
        Title(island.SceneItem.Name);
        FillInfoSubMap();
        FillInfoBottom();
        Aim(island);
        if (island.AdventureDungeonItems.Find(stage => stage.IsBoss) is { } boss) shouts.StartDanmu(boss.DungeonItem.Id);
    }

    void LeaveIsland()
    {
        foreach (var land in lands.Values) land.Active = false;
        spyglass.Active = false;
        shouts.StopDanmu();
        goal = null;
        HideBossRank();
    }

    void FillInfoSubMap()
    {
        if (Here is not { } island) return;
        foreach (var (place, other) in lands) other.Active = place == near;
        if (!lands.TryGetValue(near, out var land)) return;
        chart.Node.Active = false;
        layers = [.. land.Below<AdventureMapSpeedRate>()];
        HideBossRank();
        foreach (var (place, stage) in island.AdventureDungeonItems.Index())
        {
            if (land.Find("GrpMap/Land")?.Find($"Dun{place}") is not { } marker) continue;
            FillStage(marker, stage);
            FillStageBox(marker.Find("BtnBox"), island, stage);
            ItemCell.Tap(marker, () => OnClickSubMap(island, stage));
        }
        if (island.AdventureDungeonItems.FindLast(stage => stage.IsBoss) is { } boss) UpdateBossRank(boss.DungeonItem);
    }

    void FillStage(Node marker, AdventureDungeonItem stage)
    {
        var (kind, now) = (stage.DungeonItem.DungeonType, stage.CanFight);
        marker.Find("DieBoss")?.Active = false;
        marker.Find("DieSmall")?.Active = stage.IsPassed && !now;
        marker.Find("NowPass")?.Active = now;
        marker.Find("NotPass")?.Active = !now && !stage.IsPassed;
        if (now) FillWaiting(marker.Find("NowPass/GrpEnemy/RawImage")!, stage.DungeonItem);
        else if (stage.IsPassed) FillText(marker, "DieSmall/GrpTitle/Text", KeywordsMgr.T("ADVENTURE_SHOW_DUNGEON_PASS"));
        else foreach (var (type, group, sign) in new[] { (EnumInfo.DungeonMonsterType.Common, "GrpSmall", "Small"),
            (EnumInfo.DungeonMonsterType.Elite, "GrpBoss", "Boss"), (EnumInfo.DungeonMonsterType.Boss, "GrpBigBoss", "BigBoss") })
        {
            marker.Find($"NotPass/{group}/{sign}")?.Active = kind == type;
            FillText(marker, $"NotPass/{group}/GrpTitle/Text", kind == type ? stage.DungeonItem.Name : "");
        }
    }

    /// <summary>Whoever waits there shows his face and says something now and then.</summary>
    void FillWaiting(Node face, DungeonItem stage)
    {
        FillText(face, "GrpTitle/Text", stage.Name);
        face.LocalScale = Vector3.One
            * (stage.DungeonType switch { EnumInfo.DungeonMonsterType.Boss => 1.1f, EnumInfo.DungeonMonsterType.Elite => 1, _ => 0.9f });
        var speech = face.Find("GrpDialog");
        speech?.Active = stage.Dialog.Length > 0;
        FillText(speech, "Text", stage.Dialog);
        (bubble, saying) = (stage.Dialog.Length > 0 ? speech : null, 0);
        if (Data.GetShowCaptainModel(stage) is { } captain) (portrait ??= new(this)).Show(captain, face.Get<Picture>()!);
    }
    void HidePortrait() => portrait?.Hide();

    void FillStageBox(Node? button, AdventureSceneItem island, AdventureDungeonItem stage)
    {
        if (button is null) return;
        button.Active = stage.BoxData is not null;
        if (stage.BoxData is not { } box) return;
        foreach (var state in new[] { BoxData.BoxNotHave, BoxData.BoxCanOpen, BoxData.BoxOpening })
            button.Find($"ImgBox{state}")?.Active = box.State == state;
        ItemCell.Tap(button, () => OnClickBtnPassedDungeonBox(island, stage, box));
        // What lies open is taken in passing.
        if (box.State == BoxData.BoxCanOpen && !Data.BRequesting) OnClickBtnPassedDungeonBox(island, stage, box);
    }

    void OnClickBtnPassedDungeonBox(AdventureSceneItem island, AdventureDungeonItem stage, BoxData box)
    {
        if (box.State == BoxData.BoxCanOpen) AskAndWait(() => Data.RequestGetAdventureBoxReward(island.SceneItem.Id, stage.DungeonItem.Id));
        else if (box.State == BoxData.BoxOpening) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_HAD_OPEONING_SCENE_BOX"));
        else ShowInside(box, "ADVENTURE_SHOW_DUNGEON_BOX_REWARD");
    }

    static void OnClickSubMap(AdventureSceneItem island, AdventureDungeonItem stage)
    {
        if (stage.CanFight) Pages.OpenPage(PAGE_ID_ADVENTURE_DETAIL_PAGE, new()
        {
            ["overlap"] = true, ["sceneId"] = island.SceneItem.Id,
            ["dungeonId"] = stage.DungeonItem.Id, ["isFirst"] = true,
        });
        else Pages.MessagePopUp(
            KeywordsMgr.T(stage.IsPassed ? "ADVENTURE_NOTICE_DUNGEON_HAD_PASSED" : "ADVENTURE_NOTICE_DUNGEON_NOT_OPEN"));
    }

    /// <summary>Moves the land by itself until the next stage to fight is seen.</summary>
    void Aim(AdventureSceneItem island)
    {
        var place = island.AdventureDungeonItems.FindIndex(stage => stage.CanFight || !stage.IsPassed);
        if (place < 0) return;
        if (lands[near].Find($"GrpMap/Land/Dun{place}") is not { } marker) return;
        goal = Math.Clamp(aside - marker.NeedBox().Place.X, leastX, 0);
    }

    void StepIsland()
    {
        var seconds = World.Current.Clock.Delta;
        if (bubble.IsAlive())
        {
            saying = (saying + seconds) % (shownFor + silentFor);
            if (bubble.Active != saying < shownFor) bubble.Active = saying < shownFor;
        }
        if (goal is not { } end) return;
        if (layers.FirstOrDefault(layer => !layer.IsCirculation && layer.SpeedRate != 0) is not { } first) { goal = null; return; }
        var way = end - first.Way;
        var step = Math.Clamp(way, -pace * (float)seconds, pace * (float)seconds);
        if (step == way) goal = null;
        Move(step / first.SpeedRate, gently: false);
    }

    /// <summary>Each layer at its own speed. Those without an end begin anew; as soon as one stands at its end, all stand.</summary>
    /// <param name="gently">Up to the end; otherwise a step beyond it is not made at all.</param>
    void Move(float by, bool gently)
    {
        float Then(AdventureMapSpeedRate layer) => layer.Way + layer.SpeedRate * by;
        const float hair = 0.0001f;
        if (layers.Any(layer => !layer.IsCirculation
            && (gently ? by > 0 && layer.Way >= -hair || by < 0 && layer.Way <= leastX + hair : Then(layer) is < leastX - hair or > hair)))
            return;
        foreach (var layer in layers)
        {
            var x = Then(layer);
            if (!layer.IsCirculation) x = Math.Clamp(x, leastX, 0);
            else if (x < leastX) x = gently ? x - leastX : 0;
            else if (x > 0) x = gently ? x + leastX : leastX;
            layer.Way = x;
        }
    }
}
