using System.Collections.Concurrent;
using System.Reflection;

namespace Velmora.Engine;

/// <summary>Which phases a kind of component takes part in: those whose operation it overrides.</summary>
sealed record Hooks(bool Starts, Phase[] Phases)
{
    static readonly ConcurrentDictionary<Type, Hooks> known = new();

    public static Hooks Of(Type type) => known.GetOrAdd(type, static type => new(
        Overrides(type, "OnStart"),
        [.. Enum.GetValues<Phase>().Where(phase => Overrides(type, "On" + phase))]));

    static bool Overrides(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])?.DeclaringType is { } owner
            && owner != typeof(Component);
}

/// <summary>The components of one phase. Members may come and go while it runs; newcomers join at the next run.</summary>
sealed class HookList
{
    // A component that was switched off and on again has a newer turn; its old entry is dropped.
    readonly List<(Component Component, int Turn)> members = [];

    public void Add(Component component) => members.Add((component, component.Turn));

    public void Run(Phase phase)
    {
        var gone = 0;
        for (int i = 0, count = members.Count; i < count; i++)
        {
            var (component, turn) = members[i];
            if (!component.Running || component.Turn != turn) { gone++; continue; }
            try { component.Run(phase); }
            catch (Exception problem) { Journal.Exception(problem, $"{component} failed in phase {phase}"); }
        }
        if (gone > 0) members.RemoveAll(member => !member.Component.Running || member.Component.Turn != member.Turn);
    }
}
