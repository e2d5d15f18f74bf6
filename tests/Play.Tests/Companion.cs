using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// Somebody else who plays, with a whole game of his own in a further copy of our code, for a game belongs to its process.
/// What a test writes for him runs there: it can use whatever is static, and numbers and texts from around it.
/// Only such things come back, too.
/// </summary>
sealed class Companion : IDisposable
{
    readonly Copy copy = new();
    readonly BlockingCollection<Action> work = [];
    readonly string data = Directory.CreateTempSubdirectory("velmora").FullName;
    readonly Relay platform, game;
    readonly int web;
    readonly List<string> failures;
    bool isHere;

    /// <param name="failures">Gets what goes wrong in his game.</param>
    public Companion(string name, JsonValue ports, List<string> failures)
    {
        // A window and what it draws belong to one thread.
        new Thread(() => { foreach (var deed in work.GetConsumingEnumerable()) deed(); }) { IsBackground = true, Name = name }.Start();
        (platform, game) = Relay.Before(ports);
        (web, this.failures) = (ports.Int("web"), failures);
        Start();
    }

    /// <summary>Opens his game, where he logs in as he did the last time.</summary>
    public void Start()
    {
        var (folder, services, port, wrong) = (data, web, platform.Port, failures);
        Do(() => CompanionGame.Begin(folder, services, port, wrong));
        isHere = true;
    }

    /// <summary>Closes his game, until he opens it again.</summary>
    public void End()
    {
        if (isHere) Do(() => CompanionGame.End());
        isHere = false;
    }

    /// <summary>His steps, while all others go on.</summary>
    public IEnumerator Does(Func<IEnumerator[]> steps)
    {
        var his = copy.Of(steps);
        Do(() => CompanionGame.Take(his));
        while (!Ask(() => CompanionGame.HasDone())) yield return null;
    }

    public void Do(Action deed) => Run(copy.Of(deed)).GetAwaiter().GetResult();

    public T Ask<T>(Func<T> question)
    {
        var (his, answer) = (copy.Of(question), default(T)!);
        Run(() => answer = his()).GetAwaiter().GetResult();
        return answer;
    }

    internal Task Frame() => isHere ? Run(frame ??= copy.Of(() => CompanionGame.Frame())) : Task.CompletedTask;
    Action? frame;

    Task Run(Action deed)
    {
        var task = new Task(deed);
        work.Add(task.RunSynchronously);
        return task;
    }

    /// <summary>His line to the game server breaks.</summary>
    public void CutLine() => Assert.True(game.Cut());

    public void Dispose()
    {
        End();
        work.CompleteAdding();
        platform.Dispose();
        game.Dispose();
        Directory.Delete(data, recursive: true);
    }

    /// <summary>Our assemblies once more, with everything static anew. All others are shared.</summary>
    sealed class Copy() : AssemblyLoadContext(null)
    {
        static readonly Module original = typeof(Copy).Module;

        // Only ours lie there with their symbols.
        protected override Assembly? Load(AssemblyName name) =>
            Path.Combine(AppContext.BaseDirectory, name.Name + ".pdb") is var symbols && File.Exists(symbols)
                ? LoadFromAssemblyPath(Path.ChangeExtension(symbols, ".dll")) : null;

        /// <summary>The same code in this copy, with what it has taken from around it.</summary>
        public T Of<T>(T deed) where T : Delegate => (T)Of(deed, new(ReferenceEqualityComparer.Instance));

        /// <param name="around">What was copied before: things around a deed may know each other.</param>
        Delegate Of(Delegate deed, Dictionary<object, object> around)
        {
            if (deed.Method.Module != original) return deed;
            var method = (MethodInfo)LoadFromAssemblyName(original.Assembly.GetName()).ManifestModule.ResolveMethod(deed.Method.MetadataToken)!;
            return method.CreateDelegate(deed.GetType(), method.IsStatic ? null : Around(deed.Target!, method.DeclaringType!, around));
        }

        object Around(object from, Type type, Dictionary<object, object> around)
        {
            const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            if (around.TryGetValue(from, out var known)) return known;
            var copy = around[from] = RuntimeHelpers.GetUninitializedObject(type);
            // The compiler keeps deeds of its own there, and makes them anew.
            foreach (var field in type.GetFields(all).Where(field => !field.Name.StartsWith("<>9", StringComparison.Ordinal)))
            {
                var value = from.GetType().GetField(field.Name, all)!.GetValue(from);
                if (value is Delegate deed) field.SetValue(copy, Of(deed, around));
                else if (value?.GetType().Assembly == typeof(object).Assembly) field.SetValue(copy, value);
                else if (value is not null && value.GetType().IsDefined(typeof(CompilerGeneratedAttribute)))
                    field.SetValue(copy, Around(value, field.FieldType, around));
            }
            return copy;
        }
    }
}
