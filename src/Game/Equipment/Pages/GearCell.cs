namespace Velmora.Game;

/// <summary>
/// The cell of a piece of equipment: an item with its level, the stars of its crystals, and whether it is worn or locked.
/// </summary>
public static class GearCell
{
    /// <param name="tap">What a touch does; without it, it tells what the piece is.</param>
    public static void Fill(Node? cell, EquipItemNew? piece, Action? tap = null)
    {
        if (!cell.IsAlive()) return;
        ItemCell.Fill(cell, piece, "", tap);
        cell.Find<Label>("StrengthLevel")?.Text = piece is { EquipLevel: > 1 } ? $"+{piece.EquipLevel}" : "";
        Looks.Stars(cell.Find("GrpStar"), piece?.EnchantData.EnchantStar ?? 0);
        cell.Find("ImgBar")?.Active = piece is { IsEquipped: true };
        cell.Find("ImgLock")?.Active = piece is { LockState: true };
    }
}
