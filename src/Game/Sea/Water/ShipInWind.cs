namespace Velmora.Game;

/// <summary>Fills the sails of a ship, now more, now less, and lets her flags fly.</summary>
[Scripted]
public sealed class ShipInWind : Component
{
    public static void Hoist(Node ship) => ship.Add(new ShipInWind());

    const float swell = 0.16f, breath = 1.3f, apart = 0.9f, flutter = 0.3f, wave = 2.4f, pace = 2;

    Node[] sails = [], jibs = [];
    (Mesh Mesh, Point[] Still)[] flags = [];

    protected override void OnStart()
    {
        Node[] Hung(string name) => [.. Node.Children.SelectMany(mast => mast.Children).Where(cloth => cloth.Name == name)];
        (sails, jibs) = (Hung("sails"), Hung("jibs"));
        flags = [.. Hung("flag").Select(flag => flag.Get<Prop>()?.Mesh).OfType<Mesh>().Select(mesh => (mesh, mesh.Points.ToArray()))];
    }

    protected override void OnFrame()
    {
        var time = World.Clock.Swing;
        float Full(int place) => 1 + swell * MathF.Sin(time * breath + place * apart);
        // Their edges stay at the yards and stays.
        foreach (var (place, sail) in sails.Index()) sail.LocalScale = new(1, 1, Full(place));
        foreach (var jib in jibs) jib.LocalScale = new(Full(sails.Length), 1, 1);
        foreach (var (mesh, still) in flags)
        {
            for (var i = 0; i < still.Length; i++)
            {
                var place = still[i].Position;
                place.X += flutter * place.Z * MathF.Sin(place.Z * wave - time * pace);
                mesh.Points[i].Position = place;
            }
            mesh.Changed();
        }
    }
}
