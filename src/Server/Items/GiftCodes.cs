using Velmora.Engine;

namespace Velmora.Server;

/// <summary>Codes that bring a gift, once to each captain. They stand in gifts.json, with what is in them.</summary>
static class GiftCodes
{
    static readonly JsonValue codes = JsonText.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "gifts.json")), "gifts.json");

    [Method("gift_code_use", "text")]
    internal static JsonValue Use(Session session, JsonValue args)
    {
        var code = args.Text(0).Trim().ToUpperInvariant();
        if (!codes.Has(code)) throw new Refusal(Refusal.NotThere);
        if (!session.Role.Has("gift_codes")) session.Role["gift_codes"] = new JsonValue();
        if (!session.Role["gift_codes"].TryAdd(code, true)) throw new Refusal(Refusal.NotNow);
        var owned = session.Belongings;
        foreach (var gift in codes[code]) owned.Give(gift.Int(0), gift.Int(1), gift.Int(2));
        return [0, owned.Changes];
    }
}
