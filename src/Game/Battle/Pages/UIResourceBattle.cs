namespace Velmora.Game;

/// <summary>The top of a battle for resources: the gold that the boss has lost so far, and what the server hears of his wounds.</summary>
public sealed class UIResourceBattle : Component
{
    const int offlineGold = 999999;
    const int gold = SceneTypes.SCENE_TYPE_RESOURCE_GOLD, goldClash = SceneTypes.SCENE_TYPE_GOLDCLASH;
    /// <summary>The share of his life at which it first rains coins, and how far it is to the next ones.</summary>
    const float firstGold = 0.8f, nextGold = 0.2f;

    float nextCoins = firstGold;

    static LogicBattle? Battle => BattleSystemNew.Instance?.Battle;
    static bool IsGold => Battle is { DungeonType: gold or goldClash };

    // Also while it is hidden: the ultimate that hides it may be the last blow.
    protected override void OnCreated() => Listen(this, EID_FIGHTER_LIFE_CHANGED, e =>
    {
        if (e.Data is Fighter { TeamSide: not 0 } boss && Battle is { } now) Show(now, (float)boss.Life / Math.Max(boss.MaxLife, 1));
    });
    protected override void OnDestroyed() => StopListening(this);

    protected override void OnEnabled()
    {
        Node.Find("GrpRight/ImgGold")?.Active = IsGold;
        // It is hidden and shown again with each ultimate.
        if (Battle is { } fight) Count(fight, DayFights.Of(fight.DungeonType)?.DamageRatio ?? 0);
    }

    void Show(LogicBattle battle, float life)
    {
        var lost = (1 - life) * 100;
        // The mode tells the server at its end.
        if (!battle.IsOfflineBattle) DayFights.Of(battle.DungeonType)?.DamageRatio = lost;
        if (!IsGold) return;
        Count(battle, lost);
        if (life >= nextCoins || nextCoins <= 0) return;
        nextCoins -= nextGold;
        Node.Above<UIBattleScreen>()?.ShowCoinEffect(3);
    }

    /// <param name="lost">What he has lost of his life, in percent.</param>
    void Count(LogicBattle battle, float lost)
    {
        var most = battle.IsOfflineBattle ? offlineGold : MostGold(battle.DungeonType);
        var fallen = (int)((long)most * DayFights.Paid(lost) / 100);
        Node.Find<Label>("GrpRight/ImgGold/LblNumber")?.Text = fallen > offlineGold ? UIUtility.ShowItemCount(fallen) : $"{fallen}";
    }

    static int MostGold(int sceneType) => DayFights.Of(sceneType)?.CurrentScene?.MaxGold ?? offlineGold;
}

partial class UIBattleScreen
{
    /// <summary>Coins rain for some seconds.</summary>
    public void ShowCoinEffect(float time) => ShowEffect("EFX_Cam_Coin", topPanel, time);
}
