using Velmora.Tables;

namespace Velmora.Server;

partial class Session
{
    internal bool IsOiled => Role.Int("oiled", 0) == ServerTime.Today;

    /// <summary>Wind comes back by itself up to what the captain's level holds; more than that stays, but does not grow.</summary>
    internal void Blow()
    {
        var (record, now) = (Record, ServerTime.Now);
        var most = Tables.GetRoleLevelTable(record.Int("level"))?.Stamina ?? 0;
        Role.TryAdd("wind since", now);
        var (wind, since) = (record.Int("stamina"), ServerTime.Begun(Role, "wind since"));
        var gained = Math.Clamp((now - since) / PurchaseRules.WindTime, 0, Math.Max(0, most - wind));
        record["stamina"] = wind + (int)gained;
        // A started period goes on, except when there was nothing to wait for.
        Role["wind since"] = wind + gained >= most ? now : since + gained * PurchaseRules.WindTime;
        // The lamps are filled at five.
        if (IsOiled) return;
        Role["oiled"] = ServerTime.Today;
        record["energy"] = Math.Max(record.Int("energy", 0), Tables.GetRoleLevelTable(record.Int("level"))?.Energy ?? 0);
    }
}
