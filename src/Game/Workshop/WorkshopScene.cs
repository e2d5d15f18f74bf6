namespace Velmora.Game;

/// <summary>The scene with the tools of the workshop. It is loaded beside the harbour, and again after each fight.</summary>
static class WorkshopScene
{
    internal const string Name = "workshop";

    [Scene(Name)]
    internal static void Build(Scene scene)
    {
        foreach (var bench in Workshop.Benches.Where(bench => bench.Method is null && IsTool(bench.Type)))
        {
            var tool = (Component)bench.Create!();
            tool.Enabled = ((BenchAttribute)bench.Attribute).Runs;
            new Node(bench.Type.Name).Add(tool);
        }
    }

    /// <summary>Whatever does not always run is switched off.</summary>
    internal static void Rest()
    {
        foreach (var bench in Workshop.Benches.Where(
            bench => bench.Method is null && IsTool(bench.Type) && !((BenchAttribute)bench.Attribute).Runs))
            Find(bench.Type)?.Enabled = false;
    }

    static bool IsTool(Type type) => type.IsSubclassOf(typeof(Component)) && !type.IsSubclassOf(typeof(UIBasePage));

    /// <summary>The tool of this kind that lives in the scene. Some make a place of their own there.</summary>
    internal static Component? Find(Type type) => World.Current.Scenes.Find(Name)?.Roots
        .SelectMany(root => root.Below<Component>(inactive: true)).FirstOrDefault(tool => tool.GetType() == type);
}
