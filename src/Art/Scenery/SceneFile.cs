using System.Numerics;
using System.Text.Json.Nodes;

namespace Velmora.Art;

/// <summary>Writes a place as one model: its meshes, and sky, sea and light as extra values of the scene.</summary>
public static class SceneFile
{
    /// <summary>
    /// A place as battles want it, with the camera that a level brings along: fields run along z, and the viewer stands at +x.
    /// Recipes are written for a viewer at +z. A recipe with a camera of its own (place, what it looks at, angle) is left as it is.
    /// One without a sky lies over another place, and has no air either.
    /// </summary>
    public static byte[] Level(Place place)
    {
        var values = place.Air.Has("sky") ? Surroundings(place) : [];
        if (place.Air.Has("camera"))
        {
            float Value(int position) => place.Air.Number("camera", 0, position);
            values["camera"] = new JsonObject
            {
                ["at"] = new JsonArray(Value(0), Value(1), Value(2)),
                ["towards"] = new JsonArray(Value(3), Value(4), Value(5)), ["view"] = Value(6),
            };
            return ModelFile.Write(values, [("Ground", place.Ground), ("Near", place.Near), ("Far", place.Far), .. place.Pieces]);
        }
        if (values["sun"] is { } sun)
        {
            var from = Vector3.Transform(new((float)sun["from"]![0]!, (float)sun["from"]![1]!, (float)sun["from"]![2]!), turn);
            sun["from"] = new JsonArray(from.X, from.Y, from.Z);
            values["camera"] = new JsonObject
            {
                ["at"] = new JsonArray(10.3f, 2.7f, 1.3f), ["towards"] = new JsonArray(0, 1.3f, 0), ["view"] = 30,
            };
        }
        if (values["sea"] is { } sea) sea["turn"] = 90;
        values["spots"] = Spots(place.Spots.Select(spot => new Vector4(-spot.Y, spot.X, spot.W, spot.Z)));
        return ModelFile.Write(values, [("Ground", Turned(place.Ground)), ("Near", Turned(place.Near)), ("Far", Turned(place.Far)),
            .. place.Pieces.Select(piece => (piece.Name, Turned(piece.Mesh)))]);
    }

    static readonly Matrix4x4 turn = Matrix4x4.CreateRotationY(-MathF.PI / 2);
    static ModelMesh Turned(ModelMesh mesh)
    {
        var turned = new ModelMesh();
        turned.Append(mesh, turn);
        return turned;
    }

    static JsonArray Spots(IEnumerable<Vector4> spots) => [.. spots.Select(spot => new JsonArray(spot.X, spot.Y, spot.Z, spot.W))];

    static JsonObject Surroundings(Place place)
    {
        var air = place.Air;
        var values = new JsonObject
        {
            ["sky"] = new JsonObject
            {
                ["top"] = Colour("sky", 0x4A98D8), ["horizon"] = Colour("sky", 0xD4EEF4, 1), ["glow"] = Numbers("glow", 0, 0.8f, 1, 0),
            },
            ["sun"] = new JsonObject
            {
                ["from"] = Numbers("sun", -0.45f, 0.8f, 0.75f), ["colour"] = Colour("sunlight", 0xFFF6E6, strength: 1.08f),
            },
            ["air"] = new JsonObject
            {
                ["shade"] = Colour("shade", 0xA8A3CC), ["rim"] = Colour("rim", 0x6B7585),
                ["fog"] = Colour("air", 0xBFE0EE), ["haze"] = air.Number("air", 0.006f, 1),
                ["lamps"] = air.Number("lamps", 1),
            },
            ["spots"] = Spots(place.Spots),
        };
        if (air.Has("sea")) values["sea"] = new JsonObject
        {
            ["deep"] = Colour("sea", 0x1E6A9A), ["shallow"] = Colour("sea", 0x48B4C8, 1),
            ["level"] = air.Number("sea", -2.5f, 2), ["shore"] = air.Number("sea", 1000, 3), ["waves"] = air.Number("sea", 0.35f, 4),
        };
        return values;

        JsonArray Colour(string name, uint usual, int position = 0, float strength = 1)
        {
            var colour = air.Colour(name, usual, position).Colour * strength;
            return new(colour.X, colour.Y, colour.Z);
        }
        JsonArray Numbers(string name, params ReadOnlySpan<float> usual)
        {
            var list = new JsonArray();
            for (var i = 0; i < usual.Length; i++) list.Add(air.Number(name, usual[i], i));
            return list;
        }
    }
}
