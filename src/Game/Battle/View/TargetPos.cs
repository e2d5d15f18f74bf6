namespace Velmora.Game;

/// <summary>Where an effect sits on a model.</summary>
public enum EffectTargetPosType { Foot, Body, Head, LHand, RHand, LWeapon, RWeapon }

/// <summary>Finds these places. Models name their bones in one of two ways.</summary>
public static partial class TargetPos
{
    public static readonly string[] EffectTargetPos = ["", "Bip001", "Blood Point01", "Bip001 Prop1", "Bip001 Prop2",
        "Weapon Point01", "Weapon Point02"];
    public static readonly string[] EffectTargetPosOther = ["", "Bip01", "Blood Point01", "Bip01 Prop1", "Bip01 Prop2",
        "Weapon Point01", "Weapon Point02"];
}
