using Velmora.Engine;

namespace Velmora.Server;

/// <summary>Where a captain fights, and both sides as they begin.</summary>
/// <param name="Crew">As <see cref="People.Muster"/> tells it.</param>
/// <param name="Foes">The same of another captain, or rows of "npc", wave by wave; those of the stage when there are none.</param>
sealed record Encounter(int Scene, int Stage, JsonValue Crew, JsonValue? Foes = null)
{
    public JsonValue Foes { get; } = Foes ?? JsonValue.Null;
    /// <summary>What each of them has left of his life, in millionths; nothing of those who are whole.</summary>
    public int[] CrewLives { get; init; } = [];
    public int[] FoeLives { get; init; } = [];
    /// <summary>What his captain has kept from the last fight.</summary>
    public int Rage { get; init; }

    public Encounter(JsonValue kept) : this(kept.Int(0), kept.Int(1), kept[2], kept[3]) =>
        (CrewLives, FoeLives, Rage) = (Numbers(kept[4]), Numbers(kept[5]), kept.Int(6, 0));
    public JsonValue Kept => JsonValue.List(Scene, Stage, Crew.Copy(), Foes.Copy(), List(CrewLives), List(FoeLives), Rage);

    static int[] Numbers(JsonValue list) => [.. list.Select(number => number.Int())];
    static JsonValue List(int[] numbers) => JsonValue.ListOf(numbers.Select(number => (JsonValue)number));
}
