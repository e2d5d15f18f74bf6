using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Velmora.ContentBuilder;

/// <summary>Tells whether the code that makes something has changed since.</summary>
static class Code
{
    static readonly string art = Version(typeof(Recipe)), builder = Version(typeof(Job));
    static string Version(Type type) => type.Module.ModuleVersionId.ToString();

    /// <summary>The state of the files in which these classes stand; of the whole builder when there are none, or when it has no symbols.</summary>
    public static string Of(params ReadOnlySpan<Type> classes)
    {
        if (classes.Length == 0 || Path.ChangeExtension(typeof(Code).Assembly.Location, ".pdb") is var file && !File.Exists(file)) return art + builder;
        using var symbols = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(file));
        var reader = symbols.GetMetadataReader();
        var state = art;
        foreach (var type in (Type[])[typeof(Job), .. classes])
            foreach (var method in type.GetMethods(BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance))
                if (reader.GetMethodDebugInformation(MetadataTokens.MethodDefinitionHandle(method.MetadataToken)).Document is { IsNil: false } document)
                {
                    state += Convert.ToHexStringLower(reader.GetBlobBytes(reader.GetDocument(document).Hash));
                    break;
                }
        return state;
    }
}
