using System.Globalization;

namespace Velmora.Game;

/// <summary>A page of the test scenes that does no more than show its template.</summary>
public sealed class TestUIMain : UIBasePage;

/// <summary>
/// Settings of the test scenes, and two tools over what skills do frame by frame.
/// A tool runs at the next fixed step after its switch was set.
/// </summary>
[Bench(50, "Skill events", "Look for doubles, or write them out for another camera distance", Runs = true)]
public sealed class TestGame : Component
{
    const string file = "action_event.csv", fov = "\"\"fov\"\":";
    static TestGame? instance;

    /// <summary>Null while there is none that runs.</summary>
    public static TestGame? Instance => instance is { Running: true } ? instance : null;

    // Set here or by test fights, for whatever is just being tried.
    public Node? controlFighter;
    public int fixFighterLife;
    public bool keyboardAction, allowIdleNoneFloor, enableLog, addMana500, addRage500, enableDelayCast, lastAIBackup = true;
    public float autoPauseAttackTime;
    /// <summary>The camera distance for which the stored angles were made, and the one for which new ones are worked out.</summary>
    public float fromEventDistance = 12, toEventDistance = 25;
    public bool batchChangeEventFov, checkDuplicateFrameEvent;
    public bool test1, test2, test3, test4, test5, test6;
    /// <summary>Where the file is written.</summary>
    public string Folder { get; set; } = Directory.GetCurrentDirectory();

    protected override void OnStart()
    {
        instance = this;
        lastAIBackup = true;
        Log.EnableDebugLog = enableLog;
    }

    protected override void OnFixedStep()
    {
        Log.EnableDebugLog = enableLog;
        if (batchChangeEventFov)
        {
            batchChangeEventFov = false;
            ChangeEventFov();
        }
        if (checkDuplicateFrameEvent)
        {
            checkDuplicateFrameEvent = false;
            CheckDuplicateFrameEvent();
        }
    }

    static IEnumerable<(int Skill, ActionEventTable.ActionEventParam Event)> Events
    {
        get
        {
            var table = DataTableMgr.Instance.GetTableByName(TableName.action_event)
                ?? throw new InvalidOperationException("the table \"action_event\" is not loaded");
            return table.Values.Cast<ActionEventTable>().SelectMany(row => row.ActionEventList.Select(entry => (row.id, entry)));
        }
    }

    static string Quoted(string text) => $"\"{text.Replace("\"", "\"\"")}\"";

    /// <summary>Writes all events into a file, with the angles of view for the new distance.</summary>
    public void ChangeEventFov()
    {
        try
        {
            var rows =
                Events.Select(row => Widened($"{row.Skill},{row.Event.ActionFrame},{row.Event.EventType},{Quoted(row.Event.Params!)}"));
            var lines = rows.Select((row, i) => $"{i + 1},{row}").Prepend("id,SkillID,ActionFrame,EventType,Params").ToArray();
            Disk.Write(Path.Combine(Folder, file), string.Join('\n', lines) + "\n");
            Tell($"{lines.Length - 1} events are in {file}");
        }
        catch (Exception problem) { Fail("save frame events failed:{0} - {1}", problem); }
    }

    string Widened(string row)
    {
        var start = row.IndexOf(fov, StringComparison.Ordinal) + fov.Length;
        if (start <= fov.Length) return row;
        var end = row.IndexOf(',', start);
        if (end < 0) end = row.IndexOf('}', start);
        if (end < 0) return row;
        var old = row[start..end];
        var angle = int.Parse(old, CultureInfo.InvariantCulture);
        var wide = MathF.Atan(MathF.Tan(angle * 0.017453292f * 0.5f) * fromEventDistance / toEventDistance) * 114.59156f;
        return row.Replace(fov + old, fov + (int)wide);
    }

    /// <summary>Names events of the same kind that a skill has on the same frame.</summary>
    public void CheckDuplicateFrameEvent()
    {
        try
        {
            Log.E(new string('-', 62));
            var doubles = Events.GroupBy(entry => (entry.Skill, entry.Event.ActionFrame, entry.Event.EventType))
                .SelectMany(same => same.Skip(1)).ToArray();
            foreach (var (skill, entry) in doubles)
                Log.E("skill {0}, frame {1}, 发现同一帧有两个相同的事件{2}", skill, entry.ActionFrame, (SkillActionFrameEventType)entry.EventType);
            Tell($"{doubles.Length} events are there twice. The log names them.");
        }
        catch (Exception problem) { Fail("CheckDuplicateFrameEvent error:{0} - {1}", problem); }
    }

    internal static void Tell(string news) { if (UIManager.IsValid) UIManager.Instance.MessagePopUp(news); }

    static void Fail(string line, Exception problem)
    {
        Log.E(line, problem.StackTrace, problem.Message);
        Tell(problem.Message);
    }

    // The parameters of an event as text, member by member.
    public static string AddStringParam(string paramString, string value) => Joined(paramString, $"\"{value}\"");
    public static string AddStringParam(string paramString, string paramName, string value) =>
        Joined(paramString, $"\"{paramName}\":\"{value}\"");
    public static string AddNumberParam(string paramString, int value) => Joined(paramString, $"{value}");
    public static string AddNumberParam(string paramString, string paramName, int value) =>
        Joined(paramString, $"\"{paramName}\":{value}");
    static string Joined(string before, string added) => before.Length == 0 ? added : before + "," + added;

    public static void AddParam(
        List<string> frameEvStrings, string splitString, int skillid, int frame, SkillActionFrameEventType evType, string param) =>
        frameEvStrings.Add(string.Join(splitString, skillid, frame, (int)evType, Quoted($"{{{param}}}")));

    /// <summary>Moves the places that are taken to the front.</summary>
    public static void TrimTeamData(int[] team)
    {
        int[] taken = [.. team.Where(hero => hero != 0)];
        Array.Clear(team);
        taken.CopyTo(team, 0);
    }
}
