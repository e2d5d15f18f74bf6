using System.Diagnostics.CodeAnalysis;

namespace Velmora.Engine;

/// <summary>Something that can be destroyed while others still hold it.</summary>
public interface IMortal
{
    bool IsAlive { get; }
}

public static class Mortal
{
    /// <summary>Whether it exists and has not been destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this IMortal? thing) => thing is { IsAlive: true };

    /// <summary>The thing while it lives, else null: <c>page.IfAlive()?.Close()</c>.</summary>
    public static T? IfAlive<T>(this T? thing) where T : class, IMortal => thing is { IsAlive: true } ? thing : null;
}
