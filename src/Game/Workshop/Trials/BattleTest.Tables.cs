using System.Text;

namespace Velmora.Game;

// The tables of test battles, and whether the skills in them do as much as they should.
partial class BattleTest
{
    const int whole = 10000;

    public void ReloadDataConfig()
    {
        if (configHost.Length == 0) return;
        loadingDataConfig = true;
        // With a login the tables of its server come; without one, only those that are kept here.
        Listen(this, EID_Data_AllConfigLoaded, OnDataMgrInit);
        Listen(this, EID_Data_LocalConfigLoaded, OnDataMgrInit);
        var data = DataMgr.Instance;
        (data.ConfigHost, data.ConfigPort, data.IsLoadAllConfig) = (configHost, configPort, true);
        Run(data.LoadLocalConfig());
        Run(data.LoadAllConfig());
    }

    void OnDataMgrInit(CoreEvent e)
    {
        StopListening(this);
        loadingDataConfig = false;
    }

    public void FetchSceneList() =>
        sceneList = [.. DataMgr.Instance.GetAllMaps().Values.Select(map => map.levelname).OfType<string>().Distinct()];

    /// <summary>The strokes of a skill should add up to its whole damage.</summary>
    public static void CheckDamage()
    {
        var (suspect, none) = (new StringBuilder(), new StringBuilder());
        foreach (var row in DataTableMgr.Instance.Rows<ActionEventTable>())
        {
            var total = 0;
            foreach (var stroke in row.ActionEventList ?? [])
                if (stroke.EventType == (int)SkillActionFrameEventType.FE_Attack && JsonText.Read(stroke.Params ?? "{}") is var param)
                    total += param.Int("damage", 0) * param.Int("repeatcount", 1);
            if (total != whole) (total == 0 ? none : suspect).Append("        ").Append(row.id).Append(':').Append(total).Append("\r\n");
        }
        Journal.Info("以下技能伤害数据可能存在问题：\r\n" + suspect);
        Journal.Info("以下技能伤害数据为0：\r\n" + none);
        TestGame.Tell(KeywordsMgr.T("GM_IN_LOG"));
    }
}
