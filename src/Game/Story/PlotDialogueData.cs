namespace Velmora.Game;

/// <summary>One line of a scene that people play in space.</summary>
public sealed class PlotDialogueItem(JsonValue record)
{
    public int ID { get; } = record.Int("ID", 0);
    public int ScenarioID { get; } = record.Int("ScenarioID", 0);
    public int Sequence { get; } = record.Int("Sequence", 0);
    public int End { get; } = record.Int("End", 0);
    public int Role { get; } = record.Int("Role", 0);
    /// <summary>A movement that goes with the words.</summary>
    public string DialogAction { get; } = record.Text("DialogAction", "");
    /// <summary>0 left, 1 right.</summary>
    public int DialogRoleLocation { get; } = record.Int("DialogRoleLocation", 0);
    public string Dialog { get; } = record.Text("Dialog", "");
    public string IconName { get; } = record.Text("IconName", "");
    public string Music { get; } = record.Text("Music", "");
    /// <summary>His voice, as "package:sound".</summary>
    public string Dubbing { get; } = record.Text("Dubbing", "");
    public int Gesture { get; } = record.Int("Gesture", 0);
    /// <summary>From where it is seen: 0 as it comes, else a view of <see cref="PlotStage"/>.</summary>
    public int Area { get; } = record.Int("Area", 0);
    /// <summary>The place where it is played.</summary>
    public string Show2D { get; } = record.Text("2D", "");
    public string Config { get; } = record.Text("Config", "");
    /// <summary>Whoever stands on the other side goes as this speaker comes.</summary>
    public bool Remove { get; } = record.Int("Remove", 0) == 1;

    public static int Compare(PlotDialogueItem left, PlotDialogueItem right) => left.Sequence.CompareTo(right.Sequence);
}

/// <summary>The scenes between the chapters, line by line.</summary>
public sealed partial class PlotDialogueData
{
    readonly List<PlotDialogueItem> m_PlotDialogueItems = [], m_ItemList = [];

    /// <param name="data">None gives no scenes.</param>
    public PlotDialogueData(JsonValue? data)
    {
        if (data is { Kind: JsonKind.Map } && data.Has("PlotDialogue"))
            m_PlotDialogueItems.AddRange(data.Elements("PlotDialogue").Select(record => new PlotDialogueItem(record)));
    }

    /// <summary>Chooses a scene: its lines in their order. The list is the same at every call.</summary>
    public List<PlotDialogueItem> GetPlotDialogueItemsId(int id)
    {
        m_ItemList.Clear();
        m_ItemList.AddRange(m_PlotDialogueItems.Where(item => item.ScenarioID == id).OrderBy(item => item.Sequence));
        return m_ItemList;
    }

    /// <summary>Counts from 1.</summary>
    public int CurSequence { get; set; } = 1;
    /// <summary>None before a scene has been chosen and after its last line.</summary>
    public PlotDialogueItem? CurDialogueItem => m_ItemList.ElementAtOrDefault(CurSequence - 1);
}
