using System.Numerics;

namespace Velmora.Game;

// The four captains behind the table. Whoever is meant sits in the light and talks now and then.
partial class UITreasureShipGame
{
    const double speakInterval = 4, speakKeep = 1.5;
    const float dimmed = 96 / 255f;

    /// <summary>One captain: where he sits, his dice, how large he is drawn, and what he says.</summary>
    sealed record Opponent(Node Seat, Node Result, Picture Portrait, Vector2 Size, Vector2 Lit, string Speech);
    Opponent[] opponents = [];
    double speech;
    bool lit;

    void PrepareOpponents()
    {
        opponents = new Opponent[TreasureShipGameData.Captain];
        for (var i = 0; i < opponents.Length; i++)
        {
            var number = i + 1;
            var seat = Template.Find($"ImgFrame/GrpHeroPaint/Hero{i}")!;
            var dicePlace = Template.Find($"ImgFrame/GrpResult/EnemyResult0{number}")!;
            var portrait = seat.Find<Picture>("ImgHero")!;
            var size = portrait.Node.NeedBox().Size;
            var row = DataTableMgr.Instance.GetTreasureShipGameOppoConfigTable(number);
            var large = size * new Vector2(row?.WidthRate ?? 100, row?.HeightRate ?? 100) / 100;
            opponents[i] = new(seat, dicePlace, portrait, size, large, row?.SpeakContent ?? "");
            dicePlace.Active = false;
            if (seat.Find("GrpItem/Icon") is { } sign) ItemCell.Tap(sign, () => ExplainOpponent(number, sign));
        }
    }

    /// <param name="captainComes">She sits down with some noise.</param>
    void SwitchOpponent(bool captainComes)
    {
        if (lit) MusicMgr.Instance?.PlayUISound("Hero_light");
        lit = true;
        Light();
        if (captainComes) (captain ??= new(this)).Show(Template);
    }
    CaptainArrival? captain;

    /// <summary>Until the server has told who is meant, nobody is. A throw may be meant for the captain, whoever else sits there.</summary>
    void Light()
    {
        var meant = Throwing ? oldOppoIndex : Info.currentOppoIndex;
        foreach (var (place, opponent) in opponents.Index())
        {
            var current = place == meant - 1;
            opponent.Portrait.Colour = current ? Colour.White : new(dimmed, dimmed, dimmed);
            opponent.Portrait.Node.NeedBox().Size = current ? opponent.Lit : opponent.Size;
            foreach (var part in (string[])["GrpItem", "Image"]) opponent.Seat.Find(part)?.Active = current;
            // Their dice lie before whoever sits in the light.
            opponent.Result.Active = current;
        }
    }

    void Talk(double step)
    {
        if (Throwing || single.Active || many.Active || prizes?.IsShown == true || captain?.IsShown == true) { Say(0); return; }
        speech += step;
        if (speech >= speakInterval)
        {
            speech = 0;
            Say(Info.currentOppoIndex);
        }
        else if (speech >= speakKeep) Say(0);
    }

    int speaker;
    void Say(int number)
    {
        if (speaker == number) return;
        speaker = number;
        foreach (var (place, opponent) in opponents.Index())
        {
            FillText(opponent.Seat, "GrpSpeak/LblContent", KeywordsMgr.T(opponent.Speech));
            opponent.Seat.Find("GrpSpeak")?.Active = place == number - 1;
        }
    }

    OpponentTip? tip;
    void ExplainOpponent(int number, Node sign)
    {
        tip ??= new(this);
        tip.About(number, sign);
        tip.Show(Template);
    }
}

/// <summary>The captain of the table sits down.</summary>
[Template("ui/dice:DiceBossComingUIPage")]
sealed class CaptainArrival(UIBasePage page) : UIBasePanel(page)
{
    [Click("ImgBlack")] void OnClose() => Hide();
}

/// <summary>One line about somebody, beside him.</summary>
[Template("ui/commprefab:PopOneLineInfo")]
sealed class OpponentTip(UIBasePage page) : UIBasePanel(page)
{
    [Widget("Detail/GrpFrame")] readonly Node frame = null!;
    int number;
    Node? beside;

    public void About(int opponent, Node sign) => (number, beside) = (opponent, sign);

    protected override void Fill()
    {
        const float below = 30;
        Page.FillText(frame, "GrpBottom/ImgDescribe/LblDescribe", KeywordsMgr.T($"TREASURE_TIP{number}").Fill(DiceRules.Wins[number - 1]));
        if (beside.IsAlive()) UIManager.PutBeside(frame, beside.Position, new(0, -below));
    }

    [Click("Detail/BtnClose")] void OnClose() => Hide();
}
