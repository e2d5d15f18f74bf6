namespace Velmora.Game;

/// <summary>The four numbers by which the dice game can be followed from outside.</summary>
public sealed record DiceGameInfo(int currentDiceNum, int last_get_daily_dice_time, int current_pos, int dice_minimun_percent)
{
    public static DiceGameInfo ParseFromJson(JsonValue json, int idx) =>
        new(json.Int(idx), (int)json.Long(idx + 1), json.Int(idx + 2), json.Int(idx + 3));
}

/// <summary>Plays the dice game without its page: each request hands its reply to whoever asked, who applies it himself.</summary>
public sealed partial class DiceGameManager
{
    [Owned(64)] public static partial DiceGameManager Instance { get; }

    public abstract class Reply : ProtoBase
    {
        public DiceGameInfo diceGameInfo { get; protected set; } = new(0, 0, 0, 0);
    }
    public sealed class ProtoGsGetDiceGameInfo : Reply
    {
        public override void Read(JsonValue json) => diceGameInfo = DiceGameInfo.ParseFromJson(json, 0);
    }
    public sealed class ProtoGsBuyDiceNum : Reply
    {
        public int credits;
        public override void Read(JsonValue json) => (credits, diceGameInfo) = (json.Int(0), DiceGameInfo.ParseFromJson(json[1], 0));
    }
    public sealed class ProtoGsDice : Reply
    {
        public ProtoItemInfo[] items = [];
        /// <summary>1 for each throw that was won.</summary>
        public int[] diceResults = [];
        public override void Read(JsonValue json)
        {
            diceGameInfo = DiceGameInfo.ParseFromJson(json[0], 0);
            items = ProtoItemInfo.ParseArray(json[1]);
            if (json.Count > 2) diceResults = IntArrayFromJson(json[2]);
        }
    }

    readonly Gate gate = new(opensOnLoss: true);
    public DiceGameInfo? Info { get; private set; }

    void Send<T>(string method, JsonValue? args, Action<T>? cb) where T : Reply, new() => gate.Send<T>(method, args, reply =>
    {
        Info = reply.diceGameInfo;
        cb?.Invoke(reply);
    });
}
