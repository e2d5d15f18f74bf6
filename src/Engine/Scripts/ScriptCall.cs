namespace Velmora.Engine;

/// <summary>
/// A piece of C# that scripts can call: it reads its arguments from the stack and answers how many results it pushed.
/// Lua knows it by its number, so the same call serves every runtime.
/// </summary>
sealed class ScriptCall
{
    static ScriptCall[] all = new ScriptCall[256];
    static int count;

    /// <param name="skip">The places on the stack before the first argument: the object itself, for instance.</param>
    public ScriptCall(string name, int skip, Func<Lua, int> run)
    {
        (Name, Skip, Run) = (name, skip, run);
        lock (typeof(ScriptCall))
        {
            if (count == all.Length) Array.Resize(ref all, count * 2);
            all[Id = count++] = this;
        }
    }

    public static ScriptCall[] All => all;
    public int Id { get; }
    public string Name { get; }
    public int Skip { get; }
    public Func<Lua, int> Run { get; set; }
}
