namespace Velmora.Game;

/// <summary>A way to get something or to get on with it: a function of the game, a stage, a mode.</summary>
[Scripted]
public sealed class PathInfo
{
    const int lastKind = 99;

    /// <summary>0 for a function, 1 and 2 for a stage of a chapter, else a mode.</summary>
    public int Type { get; set; }
    public int ID { get; set; }
    public int Argument { get; set; }
    public string Description { get; set; } = "";
    /// <summary>As last seen where the way is shown.</summary>
    public bool IsUnlock { get; set; }

    /// <param name="location">Kind, id and argument, separated by colons. Of any other text only the description counts.</param>
    public static PathInfo Of(string? description, string? location)
    {
        var way = new PathInfo { Description = description ?? "" };
        var parts = (location ?? "").Split(':');
        if (Array.TrueForAll(parts, part => int.TryParse(part, out _)) && Array.ConvertAll(parts, int.Parse) is [<= lastKind, ..] numbers)
            (way.Type, way.ID, way.Argument) = (numbers[0], numbers.ElementAtOrDefault(1), numbers.ElementAtOrDefault(2));
        return way;
    }
}
