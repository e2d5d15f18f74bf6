/*
 * Accepts these VIP calls with empty bodies, so they return without any effect.
 */
namespace Velmora.Game;

/// <summary>VIP levels and privileges.</summary>
[Awaits("the VIP privileges")]
public partial class VipData
{
    public void AddTempNoSeeVip(int vipLevel) { }
    public void ConfigNoSeeVipList() { }
    public void SetVipData() { }
}
