using Velmora.Engine;
using Velmora.Game;
using Xunit;
using Tool = Velmora.Game.TestGame;

namespace Velmora.Tests;

public sealed class SkillEventTests : TestGame
{
    readonly string folder = Directory.CreateTempSubdirectory("events").FullName;
    readonly Tool tool;

    public SkillEventTests()
    {
        Assert.True(DataTableMgr.Instance.ConvertJsonData2Table("action_event", JsonText.Read("""
            {
              "1001": [
                {"ActionFrame": 12, "EventType": 5, "Params": "{\"fov\":60,\"a\":\"b\"}"},
                {"ActionFrame": 13, "EventType": 5, "Params": "{\"x\":1,\"fov\":45}"},
                {"ActionFrame": 12, "EventType": 5, "Params": "{\"x\":1}"}
              ],
              "1002": [{"ActionFrame": 12, "EventType": 5, "Params": "{}"}]
            }
            """)));
        tool = new Node("Tool").Add(new Tool { Folder = folder });
    }

    [Fact]
    public void A_switch_is_one_order()
    {
        tool.enableLog = tool.batchChangeEventFov = true;
        Frames(3);
        Assert.False(tool.batchChangeEventFov);
        Assert.True(Log.EnableDebugLog);
        Assert.Equal("id,SkillID,ActionFrame,EventType,Params\n"
            + "1,1001,12,5,\"{\"\"fov\"\":30,\"\"a\"\":\"\"b\"\"}\"\n"
            + "2,1001,13,5,\"{\"\"x\"\":1,\"\"fov\"\":22}\"\n3,1001,12,5,\"{\"\"x\"\":1}\"\n4,1002,12,5,\"{}\"\n",
            File.ReadAllText(Path.Combine(folder, "action_event.csv")));
    }

    [Fact]
    public void DoublesAreTold()
    {
        var told = new List<string>();
        Journal.Output = entry => told.Add(entry.Text);
        tool.CheckDuplicateFrameEvent();
        Assert.Single(told, line => line.Contains("skill 1001, frame 12"));
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
