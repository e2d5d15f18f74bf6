namespace Velmora.Game;

/// <summary>The guild war.</summary>
[Awaits("the guild war")]
public partial class GuildBattleData
{
    public void DealServerMessage(int id, JsonValue data) { }
}
