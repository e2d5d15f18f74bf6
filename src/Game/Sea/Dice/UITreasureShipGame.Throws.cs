using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// A throw: it is ordered, the cup is shaken, the dice fall, and what they bring is shown. However it ends, the table is free again.
partial class UITreasureShipGame
{
    enum OperatorType { ONCE = 1, TEN, ONCEBOSS, TENBOSS }

    [Widget("SpineBG")] readonly Node cup = null!;
    [Widget("SpineBG/Spine")] readonly Animator shaking = null!;
    [Widget("ImgFrame")] readonly Animator falling = null!;
    [Widget("ImgAlpha")] readonly Node shadow = null!;

    OperatorType currentOperator;
    /// <summary>Who sat there when the dice were thrown.</summary>
    int oldOppoIndex;
    bool touched, waits;

    /// <summary>From the order to the end of the result nothing else can be done at the table.</summary>
    bool Throwing { get; set; }
    // The cup wants to be touched meanwhile, and so does what came of it.
    internal override bool IsServing => base.IsServing || Throwing && !waits && !single.Active && !many.Active;

    bool CheckDice(int times)
    {
        if (Info.currentDiceCount >= times) return true;
        Pages.MessagePopUp(KeywordsMgr.T("TREASURE_SHIP_GAME_DICE_NOT_ENOUTH"));
        if (!Game.GetFreeDiceInfo().Waits) UITipsMgr.Instance.ShowBuyDiceDlg(true);
        return false;
    }
    bool CheckCredit(int times)
    {
        if (Player.Credit >= times * BossCost) return true;
        UITipsMgr.Instance.OfferGlints();
        return false;
    }

    [Click(left + "BtnOne")] void OnClickDiceButton() { if (!Throwing && CheckDice(one)) Order(OperatorType.ONCE); }
    [Click(left + "BtnTen")]
    void OnClickDiceTenButton()
    {
        if (Throwing) return;
        if (!Game.CheckPlayTenTimesConditions()) Pages.MessagePopUp(Game.GetPlayTenTimesConditionsDes());
        else if (CheckDice(ten)) Order(OperatorType.TEN);
    }
    [Click(right + "BtnOne")] void OnClickDiceWithBossButton() => AskForCaptain(OperatorType.ONCEBOSS, one);
    [Click(right + "BtnTen")] void OnClickDiceTenWithBossButton() => AskForCaptain(OperatorType.TENBOSS, ten);

    void AskForCaptain(OperatorType kind, int times)
    {
        if (Throwing || !CheckDice(times) || !CheckCredit(times)) return;
        var question = KeywordsMgr.T("TREASURE_SHIP_GAME_PLAY_WITH_CAPTAIN").Fill(BossCost * times);
        Pages.Confirm(question, () => Order(kind));
    }

    void Order(OperatorType kind)
    {
        if (Throwing) return;
        var opponent = kind is OperatorType.ONCEBOSS or OperatorType.TENBOSS ? TreasureShipGameData.Captain : Info.currentOppoIndex;
        var times = kind is OperatorType.TEN or OperatorType.TENBOSS ? ten : one;
        var sent = kind is OperatorType.ONCE or OperatorType.TEN
            ? AskAndWait(() => Game.RequestTreasureShipGameDoDice(times))
            : AskAndWait(() => Game.RequestTreasureShipGameDoDiceWithBoss(times));
        if (sent != 0) return;
        (currentOperator, oldOppoIndex, Throwing) = (kind, opponent, true);
        Light();
    }

    void OnDiceOver(int code)
    {
        if (!Throwing) return;
        if (code == 0) Run(Play(Info)); else Free();
    }

    void Free()
    {
        Throwing = false;
        cup.Active = shadow.Active = false;
        menu?.Active = true;
        Light();
    }

    IEnumerator Play(TreasureShipGameData.ProtoGameInfo thrown)
    {
        var shown = false;
        try
        {
            menu?.Active = false;
            yield return Shake();
            if (thrown.winResult.Length == 1) yield return Fall(thrown.winResult[0]);
            shown = ShowRewards(thrown);
        }
        finally
        {
            if (!IsDisposed && !shown) Free();
        }
    }

    IEnumerator Shake()
    {
        MusicMgr.Instance?.PlayUISound("Audio_star");
        cup.Active = true;
        shaking.Play("start");
        yield return Passes(1);
        (touched, waits, shaken, quiet) = (false, true, 0, 0);
        while (!touched && shaken == 0) yield return null;
        waits = false;
        MusicMgr.Instance?.PlayUISound("Audio_yao");
        shadow.Active = true;
        shaking.Play("yao");
        if (touched) yield return Passes(ClicksShake);
        else while (!ShakeOver || shaking.Current.Time < 1) yield return null;
        shaking.Play("jieshu");
        yield return Passes(1);
        cup.Active = shadow.Active = false;
    }

    IEnumerator Passes(int count)
    {
        yield return null;
        while (shaking.Current.Time < count) yield return null;
    }

    IEnumerator Fall(bool won)
    {
        const string thrown = "EFX_DiceUIPage_1_prefab";
        var (own, other) = DiceFaces.Throw(won);
        ShowFaces(ownDice, own);
        ShowFaces(opponents[oldOppoIndex - 1].Result, other);
        opponents[oldOppoIndex - 1].Result.Active = true;
        falling.Trigger("On");
        MusicMgr.Instance?.PlayUISound("Audio_Dice");
        yield return Wait.Seconds(1.1f);
        if (won) for (var i = 0; i < own.Length; i++) ShowEffect(thrown, ownDice.Find($"GrpDice/Item{i}"));
        yield return Wait.Seconds(1);
    }

    [Click("SpineBG")] void OnClickAnimationBG() { if (waits) touched = true; }

    // The cup feels a mouse that is moved to and fro.
    static readonly FromTables<DiceDebugArgsTable?> feel = new(tables => tables.GetDiceDebugArgsTable());
    static float Threshold => feel.Value?.ShakeThreshold ?? 1;
    static float Longest => feel.Value?.MaxShakeTime ?? 5;
    static float Rest => feel.Value?.ShakeMaxValidInterval ?? 0.5f;
    static int ClicksShake => feel.Value?.ClickTypePlayAnimationTimes ?? 2;

    Vector2 pointer, way;
    double shaken, quiet;
    bool ShakeOver => shaken >= Longest || quiet >= Rest;

    void FeelShaking(double step)
    {
        const float perWidth = 1f / 1280;
        var (place, before) = (World.Current.Input.Pointer, way);
        way = (place - pointer) * perWidth / (float)Math.Max(step, 0.001);
        pointer = place;
        if (!cup.Active) return;
        if (Vector2.Distance(way, before) > Threshold) (shaken, quiet) = (shaken + step, 0);
        else quiet += step;
    }
}
