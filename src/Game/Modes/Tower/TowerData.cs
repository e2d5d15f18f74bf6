namespace Velmora.Game;

/// <summary>A landing of a tower, from 1 on.</summary>
public sealed class TowerItem(TowerData parent, int level)
{
    public TowerData Parent => parent;
    public int Level => level;
    public int LevelID => parent.Type * Steps.FirstFloor + level;
    /// <summary>0 until it is won.</summary>
    public int Flags { get; set; }
    /// <summary>Since when it has been broken, in server seconds; 0 when it is whole.</summary>
    public long BrokeTimestamp { get; set; }
    public bool IsBoss => level % Steps.Boss == 0;
    public PlayerActor[] Enemies => field ??= [.. Steps.Foes(level).Select(PlayerActor.Npc).OfType<PlayerActor>()];
    /// <summary>What each flag brings, once.</summary>
    public VirtualItem[][] FlagRewards =>
        field ??= [.. Enumerable.Range(0, Steps.Flags).Select(_ => Steps.Gifts(level).Select(VirtualItem.Creator).ToArray())];

    public long RemainSecs => Steps.Left(BrokeTimestamp, (long)TimeSync.ServerTimeSeconds);
    public int RemainDiamonds => Steps.MendPrice(RemainSecs);
}

/// <summary>A tower as far as the player has come.</summary>
public sealed partial class TowerData
{
    public TowerData(int type)
    {
        Type = type;
        TowerItems = [.. Enumerable.Range(1, Steps.Landings).Select(level => new TowerItem(this, level))];
    }

    public int Type { get; }
    public TowerItem[] TowerItems { get; }
    /// <summary>The highest landing that may be fought for; 0 until the server has told it.</summary>
    public int Reached { get; internal set; }
    public TowerItem? Current { get; internal set; }
    public int FlagCount => TowerItems.Sum(landing => landing.Flags);

    /// <summary>Where it is fought for, without anybody in it.</summary>
    public SceneItem TowerScene => new(Steps.Scenes + Type);
    internal static int TypeOf(int scene) => scene - Steps.Scenes;
    internal bool Holds(SceneItem? scene) => scene?.Id == Steps.Scenes + Type;
}
