using System.IO.Hashing;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Velmora.ContentBuilder;

/// <summary>Tells whether the code that makes something has changed since.</summary>
static class Code
{
    static readonly string builder = Version(typeof(Job));
    // An assembly gets another version with each change of those it uses; for what takes long to make only its own files count.
    static readonly string art = Read(typeof(Recipe), reader => reader.Documents.Select(reader.GetDocument)) ?? Version(typeof(Recipe));
    const BindingFlags own = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static
        | BindingFlags.Instance;
    static string Version(Type type) => type.Module.ModuleVersionId.ToString();

    /// <summary>
    /// The state of the files in which these classes stand; of the whole builder when there are none, or when it has no symbols.
    /// </summary>
    public static string Of(params Type[] classes) => art + (classes.Length == 0 ? builder
        : Read(typeof(Job), reader => classes.Prepend(typeof(Job)).Select(type => File(reader, type)).OfType<Document>()) ?? builder);

    static Document? File(MetadataReader symbols, Type type) => type.GetMethods(own)
        .Select(method => symbols.GetMethodDebugInformation(MetadataTokens.MethodDefinitionHandle(method.MetadataToken)).Document)
        .Where(document => !document.IsNil).Select(document => (Document?)symbols.GetDocument(document)).FirstOrDefault();

    /// <summary>One sum of the source files that the symbols of an assembly name; null without symbols.</summary>
    static string? Read(Type type, Func<MetadataReader, IEnumerable<Document>> files)
    {
        if (Path.ChangeExtension(type.Assembly.Location, ".pdb") is var symbols && !System.IO.File.Exists(symbols)) return null;
        using var provider = MetadataReaderProvider.FromPortablePdbStream(System.IO.File.OpenRead(symbols));
        var reader = provider.GetMetadataReader();
        var sum = new XxHash128();
        foreach (var file in files(reader)) sum.Append(reader.GetBlobBytes(file.Hash));
        return Convert.ToHexStringLower(sum.GetCurrentHash());
    }
}
