namespace Velmora.Game;

partial class ShipData
{
    const int flat = 0, share = 1;

    public void ChangeAllFellowAddAtt() => Heroes(ships => ships.SetAtt((ShipItem?)null));
    /// <summary>As if there were no ships, until <see cref="RevertFellowAddAtt"/>.</summary>
    public void CleanFellowAddAtt() => Heroes(ships => ships.Clean());
    public void RevertFellowAddAtt() => Heroes(ships => ships.Revert());
    static void Heroes(Action<ShipForFellow> change)
    {
        foreach (var hero in Player.FellowInventory.GetAllFellow()) if (hero.ShipAdd is { } ships) change(ships);
    }

    /// <summary>How much of the team's power comes from ships.</summary>
    public int PowerOfShips()
    {
        var full = Player.FightPower;
        CleanFellowAddAtt();
        try { return full - Player.FightPower; }
        finally { RevertFellowAddAtt(); }
    }

    /// <summary>What the parts of all ships give together: points by attribute, and shares in 1/10000.</summary>
    public Dictionary<int, int> GetAllShipPartsAtt(out Dictionary<int, int> shares)
    {
        var parts = UnlockShips.SelectMany(ship => ship.ShipParts).Where(part => part.mAttrType != 0).ToArray();
        Dictionary<int, int> Sum(bool asShare) => parts.Where(part => part.mAttrValueType != flat == asShare)
            .GroupBy(part => part.mAttrType).ToDictionary(same => same.Key, same => same.Sum(part => part.mAttrValue));
        shares = Sum(asShare: true);
        return Sum(asShare: false);
    }

    /// <summary>The same in words: "Life +1840".</summary>
    public List<string> GetAllShipPartsAttDes()
    {
        var points = GetAllShipPartsAtt(out var shares);
        return [.. points.Select(sum => Told(sum, flat)), .. shares.Select(sum => Told(sum, share))];

        static string Told(KeyValuePair<int, int> sum, int kind) =>
            EquipAttributeDate.GetAttrName(sum.Key) + " " + ShipAttributeData.Amount(sum.Key, kind, sum.Value);
    }

    /// <summary>The skills of all owned ships help on trade voyages.</summary>
    public void SetTradeAttAdd()
    {
        var skills = UnlockShips.SelectMany(ship => ship.ShipSkillList).ToArray();
        int Sum(int kind, bool asShare) =>
            skills.Where(skill => skill.mAttrType == kind && skill.mAttrValueType != flat == asShare).Sum(skill => skill.mAttrValue);
        (ShipTrade.WeightAddValue, ShipTrade.WeightAddScale) = (Sum(TradeRules.Cargo, false), Sum(TradeRules.Cargo, true));
        (ShipTrade.FightAddValue, ShipTrade.FightAddScale) = (Sum(TradeRules.Strength, false), Sum(TradeRules.Strength, true));
    }
}

partial class ShipTradeData
{
    // What the player's ships add to hold and strength; shares in 1/10000.
    public int WeightAddValue { get; set; }
    public int WeightAddScale { get; set; }
    public int FightAddValue { get; set; }
    public int FightAddScale { get; set; }

    /// <summary>What a ship's hold takes with them.</summary>
    public int WeightOf(ShipItem ship) => TradeRules.Raised(ship.Weight, WeightAddValue, WeightAddScale);
}
