using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class TowerData
{
    /// <summary>Its first stage.</summary>
    public DungeonItem? TowerDungeon => TowerScene.DungeonItems.FirstOrDefault();

    // Counted from 0.
    public int NextLevel => Math.Max(Reached - 1, 0);
    public int CurrentLevel => (Current?.Level ?? 1) - 1;
    public int LevelCount => TowerItems.Length;

    public TowerItem? GetLevelByIndex(int index) => TowerItems.ElementAtOrDefault(index);
    public TowerItem? GetLevelByID(int levelID) => Array.Find(TowerItems, landing => landing.LevelID == levelID);
    public bool IsPassed => Array.TrueForAll(TowerItems, landing => landing.Flags != 0);
}

partial class TowerManager
{
    UIBasePage? battleUI;

    public bool IsPlayingRepair(Node go) => Mended(go) is { IsPlaying: true };

    // Scripts know the way up and down.
    public void EnterTower(int sceneID)
    {
        if (new SceneItem(sceneID) is not { Type: SceneData.SCENE_TYPE_TOWER, Id: not SnatchRules.Scene }) return;
        Type = TowerData.TypeOf(sceneID);
        UIManager.Instance.OpenPage(PID_TOWER_LEVEL_PAGE);
    }

    public void ExitTower()
    {
        StopListening(this);
        (IsScreenLoaded, battleUI) = (false, null);
        if (IsTowerMode) BattleShareData.QuitBattleByLua();
    }

    public void EndBattle() => ExitTower();

    /// <summary>From now on the landings are seen first when a fight's screen comes.</summary>
    public void Initialize()
    {
        StopListening(this);
        Listen(this, EID_PAGE_EVENT, e =>
        {
            if (e is not CorePageEvent { PageID: PAGE_ID_BATTLESCREEN }) return;
            var first = !IsScreenLoaded;
            IsScreenLoaded = true;
            if (first) ShowTowerUI();
        });
    }

    public bool IsScreenLoaded { get; set; }

    /// <summary>The screen that makes room for the landings and comes back after them.</summary>
    public void SetBattleUI(UIBasePage battleUI) => this.battleUI = battleUI;

    public void ShowTowerUI()
    {
        battleUI.IfAlive()?.Hide();
        UIManager.Instance.OpenPage(PID_TOWER_LEVEL_PAGE);
        AlignScene(-1);
    }

    public void HideTowerUI()
    {
        UIManager.Instance.CloseOpenPage(PID_TOWER_LEVEL_PAGE);
        battleUI.IfAlive()?.Show();
    }

    // The pieces of a landing. A name counts from the next SetCurrentTowerInfo on, a place from the next AlignScene.
    public Vector3 PosTowerSelf { get => Place("TowerSelf"); set => places["TowerSelf"] = value; }
    public Vector3 PosTowerTriggers { get => Place("TowerTriggers"); set => places["TowerTriggers"] = value; }
    public Vector3 PosNormal { get => Place("Normal"); set => places["Normal"] = value; }
    public Vector3 PosBroken { get => Place("Broken"); set => places["Broken"] = value; }
    public Vector3 PosTop { get => Place("Top"); set => places["Top"] = value; }
    public Vector3 PosBgTop { get => Place("BgTop"); set => places["BgTop"] = value; }
    public Vector3 PosBg1 { get => Place("Bg1"); set => places["Bg1"] = value; }
    public Vector3 PosBg2 { get => Place("Bg2"); set => places["Bg2"] = value; }
    public Vector3 PosBg3 { get => Place("Bg3"); set => places["Bg3"] = value; }

    public string NameNormal { get => Name("Normal"); set => names["Normal"] = value; }
    public string NameBroken { get => Name("Broken"); set => names["Broken"] = value; }
    public string NameTop { get => Name("Top"); set => names["Top"] = value; }
    public string NameBgTop { get => Name("BgTop"); set => names["BgTop"] = value; }
    public string NameBg1 { get => Name("Bg1"); set => names["Bg1"] = value; }
    public string NameBg2 { get => Name("Bg2"); set => names["Bg2"] = value; }
    public string NameBg3 { get => Name("Bg3"); set => names["Bg3"] = value; }
    string Name(string piece) => names.GetValueOrDefault(piece, "");
}
