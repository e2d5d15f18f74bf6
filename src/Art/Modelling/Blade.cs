using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Sharp flat things: swords, axe heads, fins, flukes, feathers. A row of stations; each has a front edge,
/// a back edge and a thickness in the middle, so the cross-section is a flat diamond that catches light.
/// </summary>
public static class Blade
{
    /// <param name="Along">Distance from the start.</param>
    /// <param name="Front">Where the front edge lies, across the blade.</param>
    /// <param name="Back">Where the back edge lies.</param>
    /// <param name="Half">Half the thickness in the middle.</param>
    public readonly record struct Station(float Along, float Front, float Back, float Half);

    /// <param name="place">Moves (across, thickness, along) to where it belongs.</param>
    public static Part Build(IReadOnlyList<Station> stations, Paint paint, Func<Vector3, Vector3> place)
    {
        var part = new Part();
        foreach (var s in stations)
        {
            float ridge = s.Front + (s.Back - s.Front) * 0.55f;
            part.AddPoint(place(new Vector3(s.Front, 0, s.Along)));
            part.AddPoint(place(new Vector3(ridge, s.Half, s.Along)));
            part.AddPoint(place(new Vector3(s.Back, 0, s.Along)));
            part.AddPoint(place(new Vector3(ridge, -s.Half, s.Along)));
        }

        for (int station = 0; station < stations.Count - 1; station++)
        {
            for (int corner = 0; corner < 4; corner++)
            {
                int next = (corner + 1) % 4;
                int here = station * 4, there = here + 4;
                var shade = corner is 0 or 3 ? paint.Lighter(0.25f) : paint;
                part.AddQuad(here + corner, here + next, there + next, there + corner, shade);
            }
        }

        int last = (stations.Count - 1) * 4;
        part.AddQuad(3, 2, 1, 0, paint);
        part.AddQuad(last, last + 1, last + 2, last + 3, paint);
        return part.FaceOut();
    }
}
