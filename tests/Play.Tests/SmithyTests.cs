using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class SmithyTests : Playing
{
    [Fact]
    public void APieceIsStrengthenedAndAnotherOneMelted()
    {
        BeginAs("Ottie");
        Play(Hand.Tap("GrpBuilding/BtnSmithy"), Until(() => UIManager.Instance.CurrentPage is UIEquipListPage { IsShow: true }));
        var store = Player.Equip;
        var (piece, count) = (store.AllEquipItem.First(), store.AllEquipItem.Count);
        var (level, power) = (piece.EquipLevel, piece.EquipFight);
        Player.Level = 10;
        store.RequestEquipItemLevelUp(piece, 0);
        Play(Until(() => piece.EquipLevel > level));
        Assert.True(piece.EquipFight > power);

        var other = store.AllEquipItem.Last();
        store.RequestEquipItemMelt([other], store.GetMeltMeterials(other));
        Play(Until(() => store.AllEquipItem.Count == count - 1));
        Assert.Empty(Failures);
    }
}
