using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

public enum BattleWinCondition { BattleWinCondition_All_Die, BattleWinCondition_Life_Less, BattleWinCondition_Timeout }
public enum BattleLoseCondition { BattleLoseCondition_All_Die, BattleLoseCondition_Life_Less, BattleLoseCondition_Timeout }

/// <summary>One wave of a battle map, from its record.</summary>
public sealed class BattleInfo
{
    public readonly int mapid, fieldid, left_spawnid, right_spawnid;
    public readonly string? script_before_interlude, script_post_interlude, script_post_battle;
    public readonly string? prefab_before_interlude, prefab_post_interlude, prefab_post_battle;
    public readonly int[]? dialog_before_interlude, dialog_post_interlude, dialog_post_battle;
    public readonly AutoInterludeInfo? interlude;
    public readonly BattleWinCondition winCondition;
    public readonly BattleLoseCondition loseCondition;
    public readonly int[]? winConditionParams, loseConditionParams;
    /// <summary>In seconds.</summary>
    public readonly float maxTime;
    public readonly string? guide_script, sync_script;
    public readonly bool guide_automode;
    public readonly Vector3 fieldPosition, fieldSize, fieldForward;

    /// <summary>A record that goes wrong keeps what was read until then.</summary>
    public BattleInfo(int mapid, JsonValue json)
    {
        this.mapid = mapid;
        try
        {
            fieldid = json.Int("field");
            (left_spawnid, right_spawnid) = (json.Int("leftspawnid", -1), json.Int("rightspawnid", -1));
            (script_before_interlude, script_post_interlude, script_post_battle) =
                (Text("script_before_interlude"), Text("script_post_interlude"), Text("script_post_battle"));
            (prefab_before_interlude, prefab_post_interlude, prefab_post_battle) =
                (Text("prefab_before_interlude"), Text("prefab_post_interlude"), Text("prefab_post_battle"));
            (dialog_before_interlude, dialog_post_interlude, dialog_post_battle) =
                (Numbers("dialog_before_interlude"), Numbers("dialog_post_interlude"), Numbers("dialog_post_battle"));
            interlude = json.Has("interlude") ? new(json["interlude"]) : new(AutoInterludeType.AutoInterlude_SetToNextField);
            if (json.Has("wincondition"))
                (winCondition, winConditionParams) = ((BattleWinCondition)json.Int("wincondition"), Numbers("winparams"));
            if (json.Has("losecondition"))
                (loseCondition, loseConditionParams) = ((BattleLoseCondition)json.Int("losecondition"), Numbers("loseparams"));
            maxTime = json.Long("time", 90);
            (guide_script, sync_script, guide_automode) = (Text("guide_script"), Text("sync_script"), json.Long("guide_automode", 0) != 0);
            fieldPosition = BattleMath.Grid(Vector("field_position", Vector3.Zero));
            fieldSize = BattleMath.Grid(Vector("field_size", LogicBattleField.default_size));
            fieldForward = BattleMath.GridDirection(Vector("field_forward", BattleMath.Ahead));
        }
        catch (JsonException problem) { Journal.Exception(problem, $"A wave of map {mapid} is wrong"); }

        string? Text(string key) => json.Has(key) ? json.Text(key) : null;
        int[]? Numbers(string key) => json[key] switch
        {
            { IsNumber: true } one => [one.Int()],
            { Kind: JsonKind.List, Count: > 0 } list => [.. list.Select(entry => entry.Int())],
            _ => null,
        };
        Vector3 Vector(string key, Vector3 or) => json.Has(key) ? LogicBattleRecorder.Vector3FromJson(json[key]) : or;
    }
}

public enum AutoInterludeType
{
    AutoInterlude_None, AutoInterlude_SetToNextField, AutoInterlude_RunToNextField, AutoInterlude_MoveCameraToNextField_Normal,
    AutoInterlude_MoveCameraToNextField_Jump, AutoInterlude_CameraAnimationToNextField,
}

/// <summary>How fighters and camera come from one field to the next.</summary>
public sealed class AutoInterludeInfo
{
    public readonly AutoInterludeType type;
    public readonly JsonValue? parameters;

    public AutoInterludeInfo(AutoInterludeType interludeType) => type = interludeType;

    /// <summary>A number, a list that begins with it, or an object with "type" and named parameters.</summary>
    public AutoInterludeInfo(JsonValue json)
    {
        if (json.IsNumber) type = (AutoInterludeType)json.Int();
        else if (json.Kind is JsonKind.List or JsonKind.Map)
            (type, parameters) = ((AutoInterludeType)(json.Kind == JsonKind.List ? json.Int(0) : json.Int("type")), json);
    }

    JsonValue? Named(string name) => parameters?[name];
    public int GetN(string paramName) => Named(paramName) is { IsNumber: true } value ? value.Int() : 0;
    public string GetStr(string paramName) => Named(paramName) is { Kind: JsonKind.Text } value ? value.Text() : "";
    public float GetFloat(string paramName) => Decimal(Named(paramName)) ?? 0;
    public Vector3 GetVector3(string paramName)
    {
        if (Named(paramName) is not { } list) return Vector3.Zero;
        var (x, y, z) = (Decimal(list[0]), Decimal(list[1]), Decimal(list[2]));
        return x is null || y is null || z is null ? Vector3.Zero : new(x.Value, y.Value, z.Value);
    }

    static float? Decimal(JsonValue? value) =>
        value is { Kind: JsonKind.Text } && float.TryParse(value.Text(), CultureInfo.InvariantCulture, out var number)
            && float.IsFinite(number) ? number : null;
}
