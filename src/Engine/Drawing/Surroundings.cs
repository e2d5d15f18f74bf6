using System.Numerics;
using System.Text.Json.Nodes;

namespace Velmora.Engine;

/// <summary>Gives the world its air while the scene is there.</summary>
public sealed class Surroundings : Component
{
    public Air Air { get; set; } = new();
    protected override void OnEnabled() => World.Drawing.Air = Air;

    // Haze begins behind the fighters: they keep their colours, and what lies beyond turns pale.
    const float clear = 11;

    /// <summary>Sky, sea and sun as the extra values of a model tell them; x points the other way there.</summary>
    internal static void Add(Node root, JsonNode values)
    {
        if (values["sky"] is { } sky)
        {
            var glow = Numbers(sky["glow"]);
            new Node("Sky", root).Add(new Sky
            {
                Top = Colour(sky["top"]), Horizon = Colour(sky["horizon"]), Glow = new(glow[0], glow[1], glow[2], glow[3]),
            });
        }
        if (values["sea"] is { } sea)
            new Node("Sea", root) { LocalPosition = new(0, (float)sea["level"]!, 0), LocalAngles = new(0, (float?)sea["turn"] ?? 0, 0) }
                .Add(new Sea
                {
                    Deep = Colour(sea["deep"]), Shallow = Colour(sea["shallow"]), Shore = (float)sea["shore"]!,
                    WaveHeight = (float)sea["waves"]!,
                });
        if (values["sun"] is { } sun)
        {
            var from = Colour(sun["from"]);
            new Node("Sun", root) { LocalRotation = Engine.Turn.Towards(new(from.X, -from.Y, -from.Z), Vector3.UnitY) }
                .Add(new Light { Colour = Colour(sun["colour"]) });
        }
        if (values["air"] is { } air)
            new Node("Air", root).Add(new Surroundings
            {
                Air = new()
                {
                    Shade = Colour(air["shade"]), Rim = Colour(air["rim"]), FogColour = Colour(air["fog"]), FogStart = clear,
                    FogEnd = clear + 0.6f / Math.Max((float)air["haze"]!, 1e-6f), Lamps = (float?)air["lamps"] ?? 1,
                },
            });
        if (values["camera"] is { } camera)
        {
            Vector3 at = Colour(camera["at"]), towards = Colour(camera["towards"]), ahead = towards - at;
            new Node("Camera", new Node("CameraContainer", root))
            {
                LocalPosition = at, LocalRotation = Engine.Turn.Towards(ahead, Vector3.UnitY),
            }
                .Add(new Camera { FieldOfView = (float)camera["view"]!, Near = 0.5f, Far = 400, Bloom = 1 });
        }
        foreach (var name in (string[])["Ground", "Far"]) if (root.Find(name)?.Get<Prop>() is { } prop) prop.IsBackground = true;
        // Soft shadows below what stands around.
        foreach (var spot in values["spots"]?.AsArray().Select(Numbers) ?? [])
            new Node("Spot", root) { LocalPosition = new(-spot[0], 0.01f, spot[1]), LocalAngles = new(90, 0, 0) }
                .Add(new Board
                {
                    Stamp = Stamp.Dot, Order = -1, Size = new(spot[2] * 3 + 0.3f, spot[3] * 3 + 0.3f),
                    Colour = new(0.14f, 0.11f, 0.20f, 0.85f),
                });
    }

    static float[] Numbers(JsonNode? list) => [.. list!.AsArray().Select(number => (float)number!)];
    static Vector3 Colour(JsonNode? list) => new(Numbers(list));
}
