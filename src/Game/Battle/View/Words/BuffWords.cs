namespace Velmora.Game;

/// <summary>What is called out when a buff is cast, and when it reaches a friend or an enemy.</summary>
public static class BuffWords
{
    static Dictionary<int, string[]>? words;

    /// <summary>The three texts of a buff; none for most.</summary>
    public static string[]? GetBuffFlywordCfg(int buffId) => (words ??= LoadBuffFlywordCfg()).GetValueOrDefault(buffId);

    extension(BuffData buff)
    {
        public string? castDesc => GetBuffFlywordCfg(buff.buffID)?[0];
        public string? addDescPositive => GetBuffFlywordCfg(buff.buffID)?[1];
        public string? addDescNegative => GetBuffFlywordCfg(buff.buffID)?[2];
    }

    static Dictionary<int, string[]> LoadBuffFlywordCfg()
    {
        var found = new Dictionary<int, string[]>();
        if (ResMgr.Instance?.LoadTextAsset("config", "buff_flyword_cfg.bytes") is not { } file) return found;
        try
        {
            foreach (var entry in JsonText.Read(file.Text).Elements()) found[entry.Int(0)] = [entry.Text(1), entry.Text(2), entry.Text(3)];
        }
        catch (JsonException problem) { Log.SE("{0}, {1}", problem.Message, problem.StackTrace); }
        return found;
    }
}
