using Bonuses = System.Collections.Generic.Dictionary<int, Velmora.Game.AttributeStruct>;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class AdjutantMaster
{
    public int GetAttriButeNum() => CurrentAttribute.Shown;
}

partial class FellowAdjutant
{
    public static bool GetTrainMasterAtt(int masterLevel, out Bonuses? map) => (map = TrainMasterAtt?[masterLevel]) is not null;
    public static bool GetStarMasterAtt(int masterLevel, out Bonuses? map) => (map = StarMasterAtt?[masterLevel]) is not null;
}
