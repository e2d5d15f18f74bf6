namespace Velmora.Game;

// The chests that the stars of a chapter open: three in fair weather, one in a storm.
partial class UIDungeonChoosePage
{
    [Widget("GrpChapterDetail/GrpBox/LblStarNum")] readonly Label lblStars = null!;
    [Widget("GrpChapterDetail/GrpBox/Bar")] readonly Slider barStars = null!;
    Cells<BoxData> chests = null!;
    const float chestWidth = 56, chestHeight = 66;

    void PrepareChests()
    {
        chests = Cells<BoxData>("GrpChapterDetail/GrpBox/List", box => box, (cell, box) =>
        {
            for (var state = BoxData.BoxNotHave; state <= BoxData.BoxOpening; state++) cell.Show($"ImgBox{state}", box.State == state);
            ShowEffect("fx_baoxiangglow_prefab", cell[$"ImgBox{BoxData.BoxCanOpen}"]);
            var promised = box.State != BoxData.BoxOpening && int.TryParse(box.Resource, out var id) ? VirtualItem.Creator(id) : null;
            cell.Show("GrpReward", promised is not null);
            if (promised is not null) ItemCell.Fill(cell["GrpReward/Item"], promised, "");
            var needed = CurScene.StarsFor(cell.Index);
            cell.Text("LblStarNum", box.State == BoxData.BoxOpening ? KeywordsMgr.T("DUNGEON_BOX_DONE") : needed);
            // It stands where the bar will have come to by then.
            cell.Node.NeedBox().PlaceAt(barStars.Node.NeedBox().Width * needed / Math.Max(CurScene.StarMax, 1) - chestWidth / 2, 0,
                chestWidth, chestHeight);
            cell.Tap(() => OnClickBox(box, needed));
        }, "BtnBox");
        Listen(this, EID_BOX_REWORD, e => { if (e.Code == 0) FillBoxInfo(); });
    }

    void FillBoxInfo()
    {
        var scene = CurScene;
        foreach (var (place, box) in scene.Chest.Index())
            if (box.State == BoxData.BoxNotHave && scene.Star >= scene.StarsFor(place)) box.State = BoxData.BoxCanOpen;
        lblStars.Text = $"{scene.Star} / {scene.StarMax}";
        barStars.Value = (float)scene.Star / Math.Max(scene.StarMax, 1);
        chests.Show(scene.Chest);
    }

    void OnClickBox(BoxData box, int stars)
    {
        if (box.State == BoxData.BoxCanOpen) Ask(() => Scenes.RequestSceneReward(stars));
        else Pages.OpenPage(PAGE_ID_BOXREWORD, new()
        {
            ["overlap"] = true, ["boxId"] = box.ID,
            ["title"] = KeywordsMgr.T("MSG_DUNGEONCHOOSE_" + (box.State == BoxData.BoxOpening ? "EMPTIED" : "REWARD")).Fill(stars),
        });
    }
}
