using System.Numerics;

namespace Velmora.Game;

/// <summary>A boat on the chart of the race. It follows its captain's data, and turns to where it sails.</summary>
[Scripted]
public sealed class ShipCtrl : Component, IComparable<ShipCtrl>
{
    public const int DirNull = 0, DirUpLeft = 1, DirDownLeft = 2, DirLeft = 3, DirRight = 4, DirUpRight = 5, DirDownRight = 6;
    const int shownFrom = 2;
    const float steep = 0.25f, little = 0.1f, highUp = 94, higherUp = 127;

    internal Action? OnMoved;
    int facing;

    public static ShipCtrl Get(Node node) => node.Get<ShipCtrl>() ?? node.Add<ShipCtrl>();

    public GuildBattleMemberData? Member { get; private set; }
    public bool StateShow => Node.Active;
    bool IsSelf => Member?.ID == GameMgr.Player.ID;

    public void SetMember(GuildBattleMemberData member)
    {
        (Member, member.ShipController) = (member, this);
        Put();
        SetShipImage();
        OnStateChange();
    }

    void Put() => Node.NeedBox().Place = Member!.OldPos;
    Node Part(string name) => Node.Find(name)!;

    /// <summary>Before they sail, all look to the middle, where the others come from.</summary>
    public void SetShipImage()
    {
        const int middle = (RegattaRules.LeftShore + RegattaRules.RightShore + RegattaRules.BeachWide) / 2;
        facing = DirNull;
        Face(Member!.OldPos.X < middle ? DirRight : DirLeft);
    }
    void Face(int direction)
    {
        // Asked for anew in each frame, a picture that is still on its way would never come.
        if (direction == DirNull || direction == facing || Part("Image").Get<Picture>() is not { } picture) return;
        facing = direction;
        var row = DataTableMgr.Instance.GetShipTable(Member!.ShipID);
        // All are drawn with the bow to the left.
        picture.Mirrored = direction >= DirRight;
        Looks.Put(picture, "ui/comm/ship", (direction < DirRight ? row?.LeftImageName : row?.RightImageName) ?? "", null);
    }

    /// <summary>Where it sails.</summary>
    public int GetDir()
    {
        var way = Member is { } member && member.Pos != member.OldPos ? Vector2.Normalize(member.Pos - member.OldPos) : default;
        if (Math.Abs(way.X) <= little) return way.Y > little ? DirUpLeft : way.Y < -little ? DirDownLeft : DirNull;
        if (Math.Abs(way.Y / way.X) <= steep) return way.X > 0 ? DirRight : DirLeft;
        return way.Y > 0 ? way.X < 0 ? DirUpLeft : DirUpRight : way.X < 0 ? DirDownLeft : DirDownRight;
    }

    /// <summary>The player's own boat stays as a wreck until it is mended; it bears no other sign.</summary>
    public void OnStateChange()
    {
        if (!IsAlive || Member is not { } member) return;
        var (afloat, picture) = (member.Alive, Part("Image").Get<Picture>());
        picture?.Grey = !afloat;
        picture?.Colour = new(1, 1, 1, afloat ? 1 : 0.25f);
        Part("Die").Active = !afloat;
        Part("Kill").Active = afloat && member.Killed > shownFrom;
        Part("Kill/Text").Get<Label>()?.Text = $"{member.Killed}";
        Part("Fighting").Active = member.State == GuildBattleMemberData.StateFighting;
        Part("Fighting").LocalPosition = new(0, Part("Kill").Active ? higherUp : highUp, 0);
    }
    public void FreshKillNum() => OnStateChange();

    public void Hide() { if (IsAlive) Node.Active = false; }
    public void Show() { if (IsAlive) Node.Active = true; }
    public void SetAsLast() => Node.MoveToLast();
    /// <summary>Its captain forgets it.</summary>
    public void Clear()
    {
        if (Member?.ShipController == this) Member.ShipController = null;
        (Member, OnMoved) = (null, null);
        if (IsAlive) Node.Destroy();
    }

    protected override void OnFrame()
    {
        if (Member is not { } member) return;
        if (member.State == GuildBattleMemberData.StateQuit) { Hide(); return; }
        if (!member.Alive && !IsSelf) { Clear(); return; }
        if (!member.NeedUpdatePos()) return;
        Face(GetDir());
        member.UpDatePos(World.Clock.Delta);
        Put();
        OnMoved?.Invoke();
    }

    public int CompareTo(ShipCtrl? other) => (Member?.OldPos.Y ?? 0).CompareTo(other?.Member?.OldPos.Y ?? 0);
}

/// <summary>Tells where the sea was touched.</summary>
[Scripted]
public sealed class GuildBattleMapEvent : Component, IClicked
{
    public Action<PointerEvent>? onClick;

    public static GuildBattleMapEvent Get(Node node) => node.Get<GuildBattleMapEvent>() ?? node.Add<GuildBattleMapEvent>();
    void IClicked.Click(PointerEvent touch) => onClick?.Invoke(touch);
}
