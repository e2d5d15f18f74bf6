namespace Velmora.Tables;

/// <summary>The model of a hero or fighter.</summary>
[Table("avatar")]
public sealed partial class AvatarTable : TableBase
{
    /// <summary>The model's name, also that of its package below "monster/".</summary>
    [Column(AnyText = true)] public string? AvatarPrefab;
    /// <summary>In 1/10000.</summary>
    public int AvatarScale;
    /// <summary>Where the life bar stands, in 1/100: forward and up.</summary>
    public int BloodBarX, BloodBarY;
    [Column(AnyText = true)] public string? BodyTexture;
    /// <summary>Effects shown from the start, separated by commas.</summary>
    [Column(By = nameof(Joined))] public string? Effects;
    [Column(AnyText = true)] public string? HeadTexture, LeftWeapon, LeftWeaponNode;
    public int NamePosX, NamePosY;
    [Column(AnyText = true)] public string? RightWeapon, RightWeaponNode, WeaponTexture;

    static string Joined(JsonValue effects) => effects.Kind switch
    {
        JsonKind.List => string.Join(',', effects.Select(Bundle.AnyText)),
        JsonKind.Map => throw Bundle.Wrong(effects, "a list or a text"),
        _ => Bundle.AnyText(effects),
    };
}

/// <summary>Portraits (row 1), frames (row 2) and guild icons (row 3), and what unlocks them.</summary>
[Table("head_protrait_open")]
public sealed partial class HeadProtraitOpenTable : TableBase
{
    [Column(Whole = true)] public Keyed<stHeadProtraitOpenItem> Items;

    public sealed partial class stHeadProtraitOpenItem : TableRecord
    {
        public int OpenArgument;
        /// <summary>0 free, 1 level, 2 VIP level, 3 number of heroes (portraits only).</summary>
        public int OpenRequired;
        public string? Resource, Description;
        /// <summary>The item that unlocks a portrait.</summary>
        [Column("HeadId", Optional = true)] public int ItemId;
    }

    /// <summary>Whether a portrait, a frame or a guild's emblem may be chosen.</summary>
    /// <param name="level">The captain's, or that of the guild.</param>
    public static bool IsOpen(int required, int argument, int level, int patron, int heroes = -1) => argument <= required switch
    {
        0 => int.MaxValue,
        1 => level,
        2 => patron,
        3 => heroes,
        _ => -1,
    };
}

[Table("face_decoration")]
public sealed partial class FaceDecorationTable : TableBase
{
    /// <summary>The row's id once more.</summary>
    [Column(FileOnly = true)] public int Order;
    [Column("Enable", By = nameof(One))] public int Enable;
    [Column("Decoration")] public string? DecPrefab;
    [Column("Icon")] public string? DecIcon;

    public bool Enabled => Enable == 1;

    // The file keeps this flag in four bytes.
    static int One(int enable) => enable == 1 ? 1 : 0;

    public override void Parse(JsonValue value)
    {
        Order = id;
        ParseColumns(value);
    }
}

[Table("role_ball")]
public sealed partial class RoleBallTable : TableBase
{
    [Column(Whole = true)] public int[][][] data;
}
