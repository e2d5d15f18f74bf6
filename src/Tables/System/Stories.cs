namespace Velmora.Tables;

/// <summary>A scripted dialogue. Its steps are keyed 0, 1, 2 and so on.</summary>
[Table("dialog")]
public sealed partial class DialogTable : TableBase
{
    [Column(Whole = true)] public Keyed<stDialogItem> Items;

    public sealed partial class stDialogItem : TableRecord
    {
        public string? Content;
        /// <summary>The step's presentation as the text of a JSON object, or empty.</summary>
        public string? Event;
        /// <summary>The speaker's expression picture, counted from 1.</summary>
        public int Expression;
        /// <summary>The speaker; 0 for none.</summary>
        public int RoleID;
        /// <summary>Where the speaker stands: 0 left, else right.</summary>
        public int Side;
        public string? Title;
    }
}

[Table("story_config"), ByPlace]
public sealed partial class StoryConfigTable : TableBase
{
    public int Param0;
    public string? Param1, Param2, Param3;
    public int Param4, Param5;
}

[Table("story_script_config")]
public sealed partial class StoryScriptConfigTable : TableBase
{
    [Column(Whole = true)] public string?[] Scripts;
}
