namespace Velmora.Game;

/// <summary>How a line is played: people at both sides, somebody on a stage, or only words over a picture.</summary>
public enum DialogMode { None, Normal, Theater, Story }

/// <summary>One line of a dialogue, and the options that its author has written beside it.</summary>
public sealed class TalkData
{
    /// <summary>What a line may call the player.</summary>
    public const string var_name_nick_name = "nickname";

    readonly JsonValue options;

    public TalkData(int dialogid, int seqid, int roleid, int side, int expression, string? title, string? content, string? extraOption)
    {
        (this.dialogid, this.seqid, this.roleid, this.side, this.expression) = (dialogid, seqid, roleid, side, expression);
        (this.title, this.content) = (KeywordsMgr.T(title ?? ""), KeywordsMgr.T(content ?? ""));
        options = Read(extraOption);
    }

    public int dialogid { get; }
    /// <summary>Its place in the dialogue, from 0.</summary>
    public int seqid { get; }
    /// <summary>Who speaks; 0 for nobody.</summary>
    public int roleid { get; }
    /// <summary>0 left, 1 right.</summary>
    public int side { get; }
    public int expression { get; }
    public string title { get; }
    public string content { get; }

    /// <summary>All lines in their order. One that is missing ends the dialogue there.</summary>
    public static TalkData[] Dialogue(int id)
    {
        if (DataTableMgr.Instance.GetDialogTable(id) is not { } row)
        {
            Journal.Warn($"There is no dialogue {id}");
            return [];
        }
        var lines = new List<TalkData>();
        while (row.Items[lines.Count] is { } line)
            lines.Add(new(id, lines.Count, line.RoleID, line.Side, line.Expression, line.Title, line.Content, line.Event));
        return [.. lines];
    }

    // Whatever is no list of options is none.
    static JsonValue Read(string? text)
    {
        if (string.IsNullOrWhiteSpace(text)) return new();
        try { return JsonText.Read(text) is { Kind: JsonKind.Map } options ? options : new(); }
        catch (JsonException problem)
        {
            Journal.Warn($"The options \"{text}\" can't be read: {problem.Message}");
            return new();
        }
    }

    public static int DeaultOptValue(string name) => name switch
    {
        "shake_value" or "bubble_shake_value" => 10,
        "shake_cycle" or "bubble_shake_cycle" => 100,
        "shake_count" or "bubble_shake_count" => 3,
        "move_speed" => 300,
        "scale_speed" => 30000,
        "bg_alpha" => 10000,
        _ => 0,
    };

    public bool HasOpt(string name) => options.Has(name);
    public int GetIntOpt(string name) =>
        options[name] is { Kind: JsonKind.Int or JsonKind.Real } number ? (int)number.Real() : DeaultOptValue(name);
    public string GetStrOpt(string name) => options.Has(name) && options[name].Kind == JsonKind.Text ? options.Text(name) : "";
    /// <summary>A flag is on at exactly 1.</summary>
    public bool CheckOpt(string name) => GetIntOpt(name) == 1;

    public DialogMode Mode =>
        CheckOpt("theater") ? DialogMode.Theater : roleid == 0 && content.Length > 0 ? DialogMode.Story : DialogMode.Normal;

    /// <summary>What is said, with the player's name in it.</summary>
    public string Words => content.Replace($"<{var_name_nick_name}>", GameMgr.Player.NickName);
}
