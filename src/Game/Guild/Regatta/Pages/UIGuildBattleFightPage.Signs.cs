using System.Numerics;

namespace Velmora.Game;

// Who is who on the water, and where.
partial class UIGuildBattleFightPage
{
    static void Fly(Node? flag, GuildBattleItem guild) =>
        UIUtility.FillGuildFlag(flag?.Find<Picture>("Logo"), flag?.Get<Picture>(), guild.IconID, guild.ColourID);

    /// <summary>Each guild's sign stands on the side from which it comes.</summary>
    void Stand()
    {
        var comesFromRight = War.MyGuildData!.ID > War.EnemyGuildItem!.ID;
        foreach (var (name, right) in new[] { ("Own", comesFromRight), ("Enemy", !comesFromRight) })
        {
            var (box, side) = (GrpMiddle.Find(name)!.NeedBox(), right ? 1 : 0);
            if (box.AnchorMin.X == side) continue;
            (box.AnchorMin, box.AnchorMax, box.Place) = (box.AnchorMin with { X = side }, box.AnchorMax with { X = side },
                box.Place with { X = -box.Place.X });
        }
    }

    /// <summary>While none of the others is in sight, a sign at the edge tells where they are.</summary>
    void LookOut()
    {
        const int edge = seen / 2;
        var middle = -GrpShip.NeedBox().Place.X;
        var nearest = War.EnemyGuildItem!.Members.Where(member => member.Alive).Select(member => member.OldPos.X - middle)
            .DefaultIfEmpty().MinBy(Math.Abs);
        foreach (var (name, isThere) in new[] { ("LookoutLeft", nearest < -edge), ("LookoutRight", nearest > edge) })
        {
            GrpMiddle.Find(name)!.Active = isThere;
            Fly(GrpMiddle.Find(name + "/Flag"), War.EnemyGuildItem);
        }
    }

    /// <summary>Whoever is further down lies in front, and the player's own boat before all others. So names can be read.</summary>
    void Order()
    {
        const int hull = 104;
        var size = new Vector2(82, 22);
        var ships = mAllShipCtrl.Values.Where(ship => ship.IsAlive && ship.Member is not null).Order().ToArray();
        foreach (var ship in ships.Reverse()) ship.SetAsLast();
        var own = ships.FirstOrDefault(ship => ship.Member == Self);
        own?.SetAsLast();
        NamePlates.Show((own is null ? [] : NamePlates.OfUppermost(Self.OldPos, own.Node.Find("Name"), size, hull))
            .Concat(ships.Where(ship => ship != own)
                .Select(ship => new NamePlates.At(ship.Member!.OldPos, ship.Node.Find("Name")))), size);
    }
}
