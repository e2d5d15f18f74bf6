namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class UIGameObjectPool
{
    /// <summary>The shadow at their feet.</summary>
    public static Node? HeroShadow => s_HeroShowPlatform?.Find("character_shadow");

    public static bool EnableHeroShowShadow
    {
        set => HeroShow?.Find<Light>("Show/Light/Directional light for hero")?.CastsShadows = value;
    }
}

static partial class UIGameObjectPool
{
    /// <summary>A copy of the template, the one that has waited longest first.</summary>
    public static Node? FetchGameObject(Node? template, Node? parent = null)
    {
        if (template is null) return null;
        Node? copy = null;
        if (pools.TryGetValue(template, out var waiting)) while (waiting.TryDequeue(out copy) && !copy.IsAlive) copy = null;
        if (copy is null) copy = template.Copy(active: true); else copy.SetDrawn(true);
        copy.SetParent(parent ?? template.Parent);
        copy.LocalScale = System.Numerics.Vector3.One;
        return copy;
    }

    public static void GarbageGameObject(Node? template, Node? go)
    {
        if (template is null || !go.IsAlive()) return;
        if (!pools.TryGetValue(template, out var waiting)) pools[template] = waiting = [];
        // Given back twice, it would be handed out to two cells.
        if (waiting.Contains(go)) return;
        go.SetParent(UIManager.Instance.RecycleRoot);
        go.SetDrawn(false);
        waiting.Enqueue(go);
    }
}
