namespace Velmora.Game;

/// <summary>What a hero wears: six slots, and what all of it adds to his attributes.</summary>
[Scripted]
[Awaits("the worn equipment")]
public partial class FellowEquipNew(PlayerActor fellow) : IDisposable
{
    public const int EQUIPMENT_MAX = 6;

    public PlayerActor Fellow => fellow;
    public int Count => CurEquipItem.Length;
    public EquipItemNew?[] CurEquipItem { get; private set; } = new EquipItemNew?[EQUIPMENT_MAX];
    public EquipItemNew? this[int index]
    {
        get => (uint)index < (uint)Count ? CurEquipItem[index] : null;
        set
        {
            CurEquipItem[index] = value;
            RefreshAttr(false);
        }
    }

    public float GetAttr(int attrId) => 0;
    /// <summary>What sets add, as a share.</summary>
    public float GetGroupAttScale(int type) => 0;
    /// <summary>What pieces made for this hero add, as a share.</summary>
    public float GetExclusiveAttScale(int type) => 0;
    public int CombatPower => 0;

    /// <summary>Sums everything up again. Unless told otherwise, the player's power counts as changed.</summary>
    public void RefreshAttr(bool ignore) { if (!ignore) LocalPlayerInfoData.PowerChanged(); }

    public int CurrentMasterLevel { get; set; }
    public int BeforeMasterLevel { get; set; }
    public void SetMasterLevel() { }

    public void Dispose() => CurEquipItem = [];
}
