namespace Velmora.Game;

/// <summary>What ships add to a hero: the gifts of the one that is sailed, and the parts of all.</summary>
[Scripted]
public sealed class ShipForFellow(PlayerActor fellow) : IDisposable
{
    const int flat = 0;
    Dictionary<int, float> values = [], shares = [], keptValues = [], keptShares = [];

    public PlayerActor Fellow => fellow;
    /// <summary>Null before the first ships are known. The ships belong to whoever gave them.</summary>
    public List<ShipItem>? UnlockShips { get; private set; }

    public void SetAtt(List<ShipItem>? unLockShips)
    {
        (UnlockShips, values, shares) = (unLockShips, [], []);
        foreach (var ship in unLockShips ?? [])
        {
            if (ship is null) continue;
            if (ship.IsAction)
                foreach (var gift in ship.ShipAttList) if (gift.IsUnLock && CheckShipAttrNeedAdd(gift))
                    AddAttr(gift.AttrValueType, gift.AttrType, gift.AttrValue);
            foreach (var part in ship.ShipParts) AddAttr(part.mAttrValueType, part.mAttrType, part.mAttrValue);
        }
        Changed();
    }
    /// <summary>One ship alone, or all that the player owns.</summary>
    public void SetAtt(ShipItem? currentShip)
    {
        if (currentShip is not null) SetAtt([currentShip]);
        else if (GameMgr.Instance?.LocalPlayerInfo is { } player) SetAtt(player.Ship.UnlockShips);
    }

    public bool CheckShipAttrNeedAdd(ShipAttributeData attr) => attr.FellowType switch
    {
        0 => true,
        >= 1 and <= 3 => fellow.MainAttributeType == attr.FellowType,
        >= 4 and <= 6 => (int)fellow.PositionRule == attr.FellowType - 3,
        7 or 8 => fellow.FellowCampID == attr.FellowType - 6,
        9 => fellow.FellowCampID == 4,
        10 => fellow.FellowCampID == 3,
        _ => false,
    };

    public void AddAttr(int valueType, int attrType, int val)
    {
        var sums = valueType == flat ? values : shares;
        sums[attrType] = sums.GetValueOrDefault(attrType) + val;
    }

    public float GetAttValue(int type) =>
        values.GetValueOrDefault(type) / (EquipAttributeDate.IsPercent(type) ? EquipAttributeDate.Factor : 1);
    public float GetAttScale(int type) => shares.GetValueOrDefault(type) / 10000;

    /// <summary>As if there were no ships, until <see cref="Revert"/>.</summary>
    public void Clean()
    {
        (keptValues, keptShares, values, shares) = (values, shares, [], []);
        Changed();
    }
    public void Revert()
    {
        (values, shares) = (keptValues, keptShares);
        Changed();
    }

    void Changed()
    {
        fellow.DataDirty = true;
        LocalPlayerInfoData.PowerChanged();
    }

    public void Dispose()
    {
        UnlockShips = null;
        (values, shares, keptValues, keptShares) = ([], [], [], []);
    }
}
