/*
 * Gives each dice request a typed method over the shared Send, which stores the reply's numbers in
 * Info before it calls cb; a null cb still updates Info.
 */
namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class DiceGameManager
{
    public void ReqestGetDiceGameInfo(Action<ProtoGsGetDiceGameInfo>? cb) => Send("gs_get_dice_game_info", null, cb);
    public void RequestGetDailyDiceNum(Action<ProtoGsGetDiceGameInfo>? cb) => Send("gs_get_daily_dice_num", null, cb);

    /// <summary>
    /// The balance is set before cb runs, so the callback already reads the new Credit.
    /// </summary>
    public void RequestBuyDiceNum(Action<ProtoGsBuyDiceNum>? cb) => Send<ProtoGsBuyDiceNum>("gs_buy_dice_num", null, reply =>
    {
        GameMgr.Player.Credit = reply.credits;
        cb?.Invoke(reply);
    });

    public void RequestDice(int times, Action<ProtoGsDice>? cb) => Send("gs_dice", [times], cb);
    public void RequestDiceWithBoss(int times, Action<ProtoGsDice>? cb) => Send("gs_dice_with_boss", [times], cb);
    public void RequestGetDiceMinimumRewards(Action<ProtoGsDice>? cb) => Send("gs_get_dice_minimum_rewards", null, cb);
}
