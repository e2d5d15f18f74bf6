using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Bench;

/// <summary>The sea of the Great Freight with 200 ships, all under way. SHOT=file draws it.</summary>
static class Freight
{
    const int ships = 200, hours = 7200;

    [Bench("freight", "the sea of the Great Freight with 200 ships under way; SHOT=FILE saves the picture")]
    internal static void Run()
    {
        using var stage = new Frame.Stage();
        var root = new Node("Pages") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        root.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        var sea = Load.Asset<Template>("ui/resource", "CrossServiceResourceUISeaPage").For(null);
        stage.Until(() => sea.Done);
        var page = sea.Result!.Root.Copy(root);
        page.NeedBox().Fill();
        page.Need<Surface>();
        (page.Find("GrpPort")!.Active, page.Find("GrpSailing")!.Active) = (false, true);
        var first = page.Find("GrpSailing/GrpShipList/ship")!;
        var kinds = DataTableMgr.Instance.Rows<FreightShipInfoTable>().Select(row => row.id).ToArray();
        SailingShipItemEvent.Crowd = ships;
        for (var number = 0; number < ships; number++)
        {
            var marker = first.Copy(first.Parent!, active: true);
            marker.Find("NameGo")?.Active = false;
            marker.Find("shipInfo")?.Active = SailingShipItemEvent.CanRead;
            marker.Find<Label>("shipInfo/Name")?.Text = $"Captain {number}";
            var ship = new ResourceShipItem(
                kinds[number % kinds.Length]) { EndSailingTime = (long)TimeSync.ServerTimeSeconds + hours * (number % 37 + 1) / 38 };
            Looks.Put(marker.Find<Picture>("shipImg"), "res/atlas_shipments", $"shipments_icon_{ship.ImgName}");
            marker.LocalScale = new(SailingShipItemEvent.Size, SailingShipItemEvent.Size, 1);
            var (from, to) = SailingShipItemEvent.Lane(number);
            marker.Add<SailingShipItemEvent>().Initialize(ship, from, to, hours);
        }
        first.Active = false;
        for (var i = 0; i < 30; i++) stage.Step();
        if (Environment.GetEnvironmentVariable("SHOT") is { } file) stage.Save(file);
        Figure.AtMost($"a frame with {ships} ships under way", Figure.Milliseconds(() =>
        {
            for (var i = 0; i < 30; i++) stage.Step();
        }) / 30, 20, "ms");
    }
}
