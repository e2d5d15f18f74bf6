namespace Velmora.Game;

/// <summary>The kinds of words that rise over a hero's panel.</summary>
public enum PanelFlywordEventType { HitFly = 1, BeHitFly, CastBuff, PositiveBuff, NegativeBuff, CastSkill }

/// <summary>
/// What the battle screen calls out, from <c>config/flyword_cfg.json</c>: how each kind of word looks, and what is said of each buff.
/// </summary>
public sealed class BattleMessageCfg
{
    /// <param name="time">In milliseconds.</param>
    public sealed record PanelFlywordCfg(int type, Colour color, int fontSize, int time);
    public sealed record LeftMessageCfg(int type, Colour color);
    public sealed record BuffTextCfg(int id, string positiveEffect, string negativeEffect, string cast,
        string leftKeep, string leftDynamic);

    Dictionary<int, PanelFlywordCfg> words = [];
    Dictionary<int, LeftMessageCfg> messages = [];
    Dictionary<int, BuffTextCfg> buffs = [];
    bool read;

    public static BattleMessageCfg Instance { get; } = new();

    public PanelFlywordCfg? GetPanelFlywordCfg(PanelFlywordEventType type) { Init(); return words.GetValueOrDefault((int)type); }
    /// <summary>How that is written at the edge which holds for everybody.</summary>
    public LeftMessageCfg? GetLeftMessageCfg(PanelFlywordEventType type) { Init(); return messages.GetValueOrDefault((int)type); }
    public BuffTextCfg? GetBuffTextCfg(int id) { Init(); return buffs.GetValueOrDefault(id); }

    /// <summary>While the file is missing, every wish looks for it again.</summary>
    public void Init()
    {
        if (read || ResMgr.Instance?.LoadTextAsset("config", "flyword_cfg.bytes") is not { } file) return;
        read = true;
        try
        {
            var json = JsonText.Read(file.Text);
            words = First(json.Elements("panel_flyword_cfg")
                .Select(word => new PanelFlywordCfg(word.Int("type"), Hex(word), word.Int("font_size", 20), word.Int("time", 1000))),
                word => word.type);
            messages = First(json.Elements("left_message_cfg").Select(message => new LeftMessageCfg(message.Int("type"), Hex(message))),
                message => message.type);
            buffs = First(json.Elements("buff_text").Select(buff => new BuffTextCfg(buff.Int("id"), buff.Text("positive_effect", ""),
                buff.Text("negative_effect", ""), buff.Text("cast", ""),
                buff.Text("left_keep", ""), buff.Text("left_dynamic", ""))), buff => buff.id);
        }
        catch (JsonException problem) { Log.SE("{0}, {1}", problem.Message, problem.StackTrace); }

        static Dictionary<int, T> First<T>(IEnumerable<T> records, Func<T, int> key) => records.DistinctBy(key).ToDictionary(key);
        static Colour Hex(JsonValue word) => !word.Has("color") ? new(1, 1, 1)
            : Colour.TryParse("#" + word.Text("color"), out var colour) ? colour
            : throw new JsonException($"{word["color"].Path.TrimStart('.')} is no colour");
    }

    public void Reset() => (words, messages, buffs, read) = ([], [], [], false);
}

/// <summary>
/// What holds for the whole fight, at the edge of the battle screen: a few lines that stay, and below them others that pass.
/// </summary>
public sealed class UIBattleFloatMessage : Component
{
    public int maxKeepTextCount { get; set; } = 3;
    public int maxDynamicTextCount { get; set; } = 10;

    /// <summary>When the list is full, what comes later is left out.</summary>
    public void PushKeepText(string txt, Colour? colour = null)
    {
        if (Lines("ListKeep").Length < maxKeepTextCount) Push("ListKeep", txt, colour);
    }
    /// <summary>When the list is full, the oldest goes.</summary>
    public void PushDynamicText(string txt, Colour? colour = null)
    {
        if (maxDynamicTextCount < 1) return;
        while (Lines("ListDynamic").Length >= maxDynamicTextCount) PopDynamicText();
        Push("ListDynamic", txt, colour);
    }
    public void PopDynamicText()
    {
        if (Lines("ListDynamic") is not [var oldest, ..]) return;
        oldest.SetParent(null);
        oldest.Destroy();
    }

    // The first child is the hidden template.
    Node[] Lines(string list) => [.. Node.Find(list)?.Children.Skip(1) ?? []];
    void Push(string list, string text, Colour? colour)
    {
        if (Node.Find(list) is not { Children: [var template, ..] } place) return;
        var line = template.Copy(place, active: true);
        if (line.Find<Label>("background/content") is not { } label) return;
        label.Text = text;
        if (colour is { } own) label.Colour = own;
    }
}

/// <summary>How the battle screen shows one kind of suffering. It stands beside its <see cref="BattleUIConfig"/>.</summary>
public sealed class BuffUIFlagCfg : Component
{
    public BattleBuffType buffType { get; set; }
    public Sprite? sprite { get; set; }
}

/// <summary>What the template of the battle screen says of it.</summary>
public sealed class BattleUIConfig : Component { public IEnumerable<BuffUIFlagCfg> buffFlags => Node.Components.OfType<BuffUIFlagCfg>(); }
