using System.Numerics;

namespace Velmora.Game;

/// <summary>Names over things that lie close together: those are shown that can be read.</summary>
static class NamePlates
{
    /// <summary>A name, and where it lies. Without a plate something else needs the place.</summary>
    public readonly record struct At(Vector2 Place, Node? Plate);

    /// <param name="names">Whoever comes first keeps his name; later ones give way.</param>
    /// <param name="size">Of each plate.</param>
    public static void Show(IEnumerable<At> names, Vector2 size)
    {
        List<Vector2> taken = [];
        foreach (var (place, plate) in names)
        {
            var free = taken.TrueForAll(other => MathF.Abs(other.X - place.X) >= size.X || MathF.Abs(other.Y - place.Y) >= size.Y);
            plate?.Active = free;
            if (free || plate is null) taken.Add(place);
        }
    }

    /// <summary>The name over a ship that lies above all others, and the hull under which their names would be hidden.</summary>
    public static IEnumerable<At> OfUppermost(Vector2 place, Node? plate, Vector2 size, float hull)
    {
        yield return new(place, plate);
        for (var down = size.Y; down < hull; down += size.Y) yield return new(place - new Vector2(0, down), null);
    }
}
