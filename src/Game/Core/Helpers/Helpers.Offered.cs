using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class QivHelper
{
    public static int CheckElementCount<T>(IEnumerable<T> list, Func<T, bool> check) => list.Count(check);
    public static bool CheckAll<T>(IEnumerable<T> list, Func<T, bool> check) => list.All(check);
    public static List<T> SelectFromArray<T>(T[] array, Func<T, bool> check) => [.. array.Where(check)];
    public static List<T> SelectFromList<T>(List<T> list, Func<T, bool> check) => [.. list.Where(check)];
    public static T? FindFirst<T>(IEnumerable<T> list, Func<T, bool> check) => list.FirstOrDefault(check);
    public static TDst[] ConvertArray<TSrc, TDst>(TSrc[] array, Func<TSrc, TDst> convert) => [.. array.Select(convert)];
    public static void DoForAll<T>(IEnumerable<T> list, Action<T> action) { foreach (var element in list) action(element); }

    /// <summary>Equal on the ground.</summary>
    public static bool FEqualXZ(Vector3 v1, Vector3 v2, float compareDeviation) =>
        FEqual(v1.X, v2.X, compareDeviation) && FEqual(v1.Z, v2.Z, compareDeviation);

    /// <summary>Hangs a child at a place below a node, where it stays in the world. Without such a place nothing happens.</summary>
    /// <param name="isFullPath">The path is one; otherwise it is the name of any node below.</param>
    public static void AttachChild(Node node, Node child, string path, bool isFullPath)
    {
        if ((path.Length == 0 ? node : isFullPath ? node.Find(path) : SearchFirstInChildrenByName(node, path)) is { } target)
            child.SetParent(target);
    }

    public static void RemoveComponentsInChildren<T>(Node node) where T : Component
    {
        foreach (var component in node.Below<T>(inactive: true).ToArray()) component.Destroy();
    }

    /// <summary>Runs the default motion backwards to its start.</summary>
    public static void ResetAnimationToStart(MotionPlayer? animation) => Replay(animation, -1);

    public static void ReplayResetAnimation(MotionPlayer? animation) => Replay(animation, 1);
}

static partial class Common
{
    /// <summary>Hangs an object, or a copy of it, under a parent and gives it the parent's layer.</summary>
    public static Node? AddChild(Node? parent, Node? source, bool resetPosition, bool instantiate)
    {
        var child = instantiate ? source?.Copy() : source;
        if (child is null || parent is null) return child;
        child.SetParent(parent);
        if (resetPosition) (child.LocalPosition, child.LocalAngles) = (default, default);
        child.LocalScale = System.Numerics.Vector3.One;
        child.Layer = parent.Layer;
        return child;
    }

    /// <summary>
    /// Called for models after loading. Materials find their shader by its name
    /// whenever they are drawn, so only a plain one instead of it is set here.
    /// </summary>
    public static void RefreshModel(Node? node, bool useSpecShader)
    {
        if (!useSpecShader) return;
        foreach (var renderer in node?.Below<Renderer>(inactive: true) ?? [])
        {
            var material = renderer.SharedMaterial;
            Log.W("[ refreshModel ]r:{0}, m:{1}, old shader:{2}, shader:{3}.", renderer.Node.Name, material.Name,
                material.Shader, plainShader);
            material.Shader = plainShader;
        }
    }

    /// <summary>Waits in real time, whatever the speed of the game.</summary>
    public static IEnumerator WaitForUnscaleTime(float time)
    {
        for (var passed = 0f; passed < time; passed += World.Current.Clock.RealDelta) yield return 1;
    }
}

static partial class StringUtil
{
    public static List<int>? convert2IntList(string? text, char separator) =>
        split2Int(text, separator) is { } numbers ? [.. numbers] : null;

    public static Vector2 convertVector2(string? text) => split2Float(text, ',') is [var x, var y] ? new(x, y) : default;

    public static Vector3 GetVector3Field(JsonValue map, string key) =>
        map[key] is { Count: >= 3, Kind: JsonKind.List } list ? new(Float(list[0]), Float(list[1]), Float(list[2])) : default;

    public static Vector2 GetVector2Field(JsonValue map, string key) =>
        map[key] is { Count: >= 2, Kind: JsonKind.List } list ? new(Float(list[0]), Float(list[1])) : default;
}

/// <summary>Cuts the tails that single precision leaves.</summary>
public static class Tmath
{
    public static float floatRemoveTail(float f) => QivHelper.RoundFloat(f, 1000);
    public static float floatChangeTail(float f) => QivHelper.RoundFloat(f, 100);
}
