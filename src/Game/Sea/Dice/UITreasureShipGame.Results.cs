using System.Collections;

namespace Velmora.Game;

// What one throw or ten have brought.
partial class UITreasureShipGame
{
    const string atlas = "res/atlas_dice", result = "GrpGetTen/ImgFrame/";

    [Widget("GrpGet")] readonly Node single = null!;
    [Widget("GrpGetTen")] readonly Node many = null!;
    [Widget("ImgFrame/OwnResult")] readonly Node ownDice = null!;
    [Widget(result + "Mask")] readonly ScrollArea throws = null!;
    [Widget(result + "BtnOK")] readonly Node enough = null!;
    [Widget(result + "BtnPlayAgain")] readonly Node onceMore = null!;

    /// <summary>One throw of ten.</summary>
    sealed record Row(int Number, bool Won, int Opponent, VirtualItem Prize)
    {
        public bool Captain => Opponent == TreasureShipGameData.Captain;
        public (int[] Own, int[] Other) Faces { get; } = DiceFaces.Throw(Won);
    }
    Cells<Row> rows = null!, prizesWon = null!;

    void PrepareResults()
    {
        rows = Cells<Row>(result + "Mask/List", row => row.Number, FillRow);
        prizesWon = Cells<Row>("GrpGetTen/GrpCaptainOut/Mask/List", row => row.Number, FillRewardTip);
    }

    static void ShowFaces(Node panel, int[] faces)
    {
        foreach (var (place, face) in faces.Index()) panel.Find<Picture>($"GrpDice/Item{place}")?.Sprite = Die(face);
    }
    static Sprite? Die(int face) => Sprites.Find($"treasure_dicenum_{face}");
    void Put(Node? node, string sprite) => FillImage(node?.Get<Picture>(), atlas, sprite);

    static VirtualItem Prize(ProtoItemInfo record, ProtoItemInfo won) => record.item_type == (int)EItemType.BADGE_ITEM
        ? new BadgeItem(record.item_id, record.UID, record.BadgeLevel)
        : VirtualItem.Creator(record.item_id, record.item_type, won.item_num);

    /// <returns>Whether there was something to show; it ends with a touch.</returns>
    bool ShowRewards(TreasureShipGameData.ProtoGameInfo thrown)
    {
        var count = new[] { thrown.winResult.Length, thrown.itemEveryTime.Length, thrown.items.Length }.Min();
        if (count == 0) return false;
        shadow.Active = false;
        if (thrown.winResult.Length == 1) ShowOne(thrown.winResult[0], Prize(thrown.items[0], thrown.itemEveryTime[0]));
        else
        {
            Row At(int place)
            {
                var opponent = thrown.oppoEveryTime.ElementAtOrDefault(place);
                return new(place + 1, thrown.winResult[place], opponent > 0 ? opponent : oldOppoIndex,
                    Prize(thrown.items[place], thrown.itemEveryTime[place]));
            }
            Run(ShowTen([.. Enumerable.Range(0, count).Select(At)]));
        }
        return true;
    }

    void ShowOne(bool won, VirtualItem prize)
    {
        const string frame = "ImgFrame/";
        single.Active = true;
        var cell = single.Find(frame + "Item")!;
        ItemCell.Fill(cell, prize, prize is BadgeItem ? "" : null);
        ShowStars(cell.Find("Star"), prize);
        FillText(single, frame + "LblName", Quality.Coloured(prize));
        FillText(single, frame + "LblNameDescription", prize is BadgeItem badge ? badge.DetailString : prize.Description);
        FillText(single, frame + "LblContent", KeywordsMgr.T(won ? "MSG_DICE_WIN_STR" : "MSG_DICE_LOSE_STR").Fill("#F3E3C0FF"));
        Put(single.Find(frame + "Result"), Word(won));
        foreach (var side in (string[])["ImgBGLeft", "ImgBGRight"])
            Put(single.Find($"{frame}{side}/Image"), won ? "dice_title_victory" : "dice_title_lose");
    }

    static string Word(bool won) => won ? "treasure_text_shengli" : "treasure_text_shibai";

    static void ShowStars(Node? stars, VirtualItem prize)
    {
        const int most = 6;
        for (var star = 0; star < most; star++) stars?.Find($"Star{star}")?.Active = prize is BadgeItem badge && star < badge.Star;
    }

    /// <summary>One row after the other.</summary>
    IEnumerator ShowTen(Row[] all)
    {
        enough.Active = onceMore.Active = false;
        rows.Clear();
        prizesWon.Clear();
        many.Active = true;
        for (var count = 1; count <= all.Length; count++)
        {
            rows.Show(all.Take(count));
            prizesWon.Show(all.Take(count));
            yield return Wait.Seconds(0.1f);
            throws.Offset = throws.Hidden;
            yield return Wait.Seconds(0.3f);
        }
        enough.Active = onceMore.Active = true;
    }

    void FillRow(Cell cell, Row row)
    {
        const string bar = "GrpAnim/ImgRewardBG/", title = "GrpAnim/ImgTitleBG/";
        cell.Text(title + "LblTitle", KeywordsMgr.T("MSG_DICE_THROW").Fill(row.Number));
        cell.Show(title + "Image", !(row.Won && row.Captain));
        cell.Show(title + "Boss", row.Won && row.Captain);
        Put(cell[bar + "Hero (1)"], $"treasure_head0{row.Opponent}");
        cell[bar + "Hero"]?.Get<Picture>()?.Sprite = PortraitData.Instance.LoadIcon(Player.PortraitIconID);
        cell.Show(bar + "Boss", row.Captain);
        Put(cell[bar + "Result"], Word(row.Won));
        cell[bar + "ResultBG"]?.Get<Picture>()?.Sprite = Sprites.Find(row.Won ? "dice_winBG" : "dice_loseBG");
        var (own, other) = row.Faces;
        for (var i = 0; i < own.Length; i++)
        {
            cell[$"GrpAnim/resultL/Image{i + 1}"]?.Get<Picture>()?.Sprite = Die(own[i]);
            cell[$"GrpAnim/resultR/Image{i + 1}"]?.Get<Picture>()?.Sprite = Die(other[i]);
        }
    }

    void FillRewardTip(Cell cell, Row row)
    {
        Looks.Icon(cell["ImgIcon"]?.Get<Picture>(), row.Prize);
        Looks.Frame(cell["border"]?.Get<Picture>(), row.Prize);
        cell.Show("Captain", row.Captain);
        cell.Show("LblNumber", row.Prize is not BadgeItem);
        cell.Text("LblNumber", row.Prize.Count);
        ShowStars(cell["Star"], row.Prize);
        cell.Tap(() => UIMessage.Instance.ShowDetailInfo(row.Prize, cell.Node));
    }

    protected internal override void GoBack()
    {
        if (single.Active) OnClickCloseRewardPage();
        else if (!many.Active) base.GoBack();
        else if (enough.Active) OnClickCloseTenRewardPage();
    }

    [Click("GrpGet/ImgBackground")]
    void OnClickCloseRewardPage()
    {
        single.Active = false;
        falling.Trigger("End");
        Free();
        SwitchOpponent(Info.currentOppoIndex == TreasureShipGameData.Captain && oldOppoIndex != TreasureShipGameData.Captain);
    }

    [Click(result + "BtnOK")]
    void OnClickCloseTenRewardPage()
    {
        many.Active = false;
        Free();
        SwitchOpponent(captainComes: false);
    }

    [Click(result + "BtnPlayAgain")]
    void OnClickTryOnceMoreButton()
    {
        var paid = currentOperator == OperatorType.TENBOSS;
        if (!CheckDice(ten) || paid && !CheckCredit(ten)) return;
        many.Active = false;
        Free();
        Order(currentOperator);
    }
}
