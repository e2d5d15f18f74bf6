namespace Velmora.Game;

/// <summary>
/// A small value kept across runs. Its key may name whose it is: {id} the role, {cid} the character, {name} the account.
/// </summary>
/// <param name="or">What is read while nothing is stored.</param>
public sealed class Stored<T>(string key, T or)
{
    static Preferences Preferences => World.Current.Platform.Preferences;

    /// <summary>Written in a form that only this installation can read.</summary>
    public bool Protected { get; init; }
    public bool Exists => Preferences.Has(Key);

    string Key => key.Contains('{') && GameMgr.Player is { } player
        ? key.Replace("{id}", player.ID.ToString()).Replace("{cid}", player.Cid.ToString()).Replace("{name}", player.Name) : key;

    public T Value
    {
        get => (T)(object)(or switch
        {
            string text when Protected => Vault.Open(Preferences.Get(Key, "")) ?? text,
            string text => Preferences.Get(Key, text),
            bool yes => Preferences.Get(Key, yes ? 1 : 0) > 0,
            int number => Preferences.Get(Key, number),
            long number => Preferences.Get(Key, number),
            float number => Preferences.Get(Key, number),
            _ => throw new NotSupportedException($"{typeof(T).Name} cannot be stored"),
        });
        set
        {
            if (value is string text) Preferences.Set(Key, Protected ? Vault.Close(text) : text);
            else if (value is float number) Preferences.Set(Key, number);
            else Preferences.Set(Key, Convert.ToInt64(value));
        }
    }
}
