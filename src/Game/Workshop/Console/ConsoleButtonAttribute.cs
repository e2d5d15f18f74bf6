namespace Velmora.Game;

/// <summary>A button on the last group of the game masters' console, which calls the static method below it.</summary>
/// <param name="place">Its place among them.</param>
/// <param name="text">What it says, as a key of the texts.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ConsoleButtonAttribute(int place, string text) : RegisterAttribute
{
    public int Place => place;
    public string Text => text;
}
