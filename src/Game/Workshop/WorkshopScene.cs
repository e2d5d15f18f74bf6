namespace Velmora.Game;

/// <summary>The scene with the tools of the workshop. It is loaded beside the harbour, and again after each fight.</summary>
static class WorkshopScene
{
    internal const string Name = "workshop";

    [Scene(Name)]
    internal static void Build(Scene scene)
    {
        foreach (var bench in Registry.Of<BenchAttribute>().Where(bench => bench.Method is null && bench.Type.IsSubclassOf(typeof(Component)) && !IsPage(bench.Type)))
        {
            var tool = (Component)bench.Create!();
            tool.Enabled = ((BenchAttribute)bench.Attribute).Runs;
            new Node(bench.Type.Name).Add(tool);
        }
    }

    static bool IsPage(Type type) => type.IsSubclassOf(typeof(UIBasePage));

    /// <summary>The tool of this kind that lives in the scene.</summary>
    internal static Component? Find(Type type) =>
        World.Current.Scenes.Find(Name)?.Roots.SelectMany(root => root.Below<Component>(inactive: true)).FirstOrDefault(tool => tool.GetType() == type);
}
