/*
 * Puts the fighter boxes through a cycle of test places, builds a field where none is found, and
 * draws the boxes. ChangePosition places the boxes by positionType and then advances it, so the
 * cycle goes on from call to call. Furnish runs from OnStart, before the boxes are looked up;
 * DrawBoxes comes last in a frame and so shows the places just given.
 */
using System.Numerics;

namespace Velmora.Game;

// Where the boxes are put, one way after the other.
partial class BattleCameraEmulator
{
    const int corners = 8, above = 8, home = 11, ways = 12;
    static readonly Colour red = new(1, 0, 0, 1), brass = new(1, 0.89f, 0.57f, 1), blue = new(0.56f, 0.86f, 1, 1);

    public void ChangePosition()
    {
        var (centre, size) = Bounds;
        var low = centre - size / 2;
        var top = centre + new Vector3(0, size.Y / 2, 0);
        // Bit 1 of the index picks X, bit 2 Y and bit 0 Z, so 0 to 3 lie on the floor; 5 (binary
        // 101) has the least X and the greatest Y and Z.
        Vector3[] points = [.. Enumerable.Range(0, corners).Select(i => low + new Vector3(i >> 1 & 1, i >> 2, i & 1) * size), top];
        for (var i = 0; i < fighterBoxes.Length; i++)
            if (fighterBoxes[i] is { } box && Place(i) is { } place) box.Node.Position = place;
        positionType = (positionType + 1) % ways;

        // Home is tested first so that boxes 8 and 9 return as well; in all other ways they get
        // null and stay. Way 8 puts two boxes on each floor corner.
        Vector3? Place(int i) => positionType switch
        {
            home => Field.ToWorld(initPositions![i]),
            _ when i >= corners => null,
            < corners => points[positionType],
            8 => points[i % 4],
            9 => points[i],
            10 => points[i < 4 ? i : above],
            _ => null,
        };
    }

    /// <summary>A field of the usual size, with both sides facing each other; the camera stands at its side.</summary>
    void Furnish()
    {
        const float width = 20, height = 4.5f, depth = 10, apart = 3, tall = 1.8f;
        var stage = new Node("BattleCamera");
        Node.Scene?.Add(stage);
        var field = new Node("field", stage);
        field.Add(new BoxVolume { Size = new(depth, height, width) });
        for (var i = 0; i < fighters; i++)
        {
            // (1.8 - 4.5) / 2 = -1.35 puts the feet at -2.25, the floor of this field.
            var place = new Vector3((i % 5 - 2) * 1.6f, (tall - height) / 2, i < 5 ? -apart : apart);
            new Node($"fighter{i + 1}", field) { LocalPosition = place }.Add(new BoxVolume { Size = new(0.8f, tall, 0.8f) });
        }
        // From here on Node.Parent is the stage, in which OnStart then finds the field.
        Node.SetParent(stage);
        Node.Position = new Vector3(0, 1 - height / 2, 0) + config.cameraOffset;
        Node.LookAt(new(0, 1 - height / 2, 0), Vector3.UnitY);
        // In front of the harbour, and behind the pages.
        if (Node.Get<Camera>() is null) Node.Add(new Camera { FieldOfView = config.defaultFov, Depth = 5, Clear = Clear.Colour });
    }

    void DrawBoxes()
    {
        foreach (var box in Boxes.Prepend(fieldBox!)) box.Outline(gizmos, box == fieldBox ? brass : blue);
        foreach (var place in toDrawSpheres) gizmos.Cube(place, 1, red);
        foreach (var (from, to) in toDrawLines) gizmos.Draw(from, to, red);
        gizmos.Show(emuCamera);
    }
}
