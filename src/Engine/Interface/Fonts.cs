using System.Collections.Concurrent;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A kind of lettering: a font, and a second one for letters that the first lacks.</summary>
/// <param name="SpareSize">The share of the size at which the second font looks equally large.</param>
/// <param name="Blank">The width of a blank as a share of the size; 0 for the font's own.</param>
/// <param name="Rise">From the middle of a capital to the line it stands on, as a share of the size.</param>
/// <param name="Others">Letters that the second font draws, too, as the first one's are hard to tell from others.</param>
public sealed record Face(SKTypeface Main, SKTypeface Spare, float SpareSize = 1, float Blank = 0, float Rise = 0.365f,
    string Others = "");

/// <summary>The letterings by name. Without any, the system's own font serves.</summary>
public static class Fonts
{
    static readonly ConcurrentDictionary<string, Face> faces = new(StringComparer.OrdinalIgnoreCase);
    static readonly ConcurrentDictionary<int, SKTypeface> found = new();
    static readonly ConcurrentDictionary<string, SKTypeface> files = new();
    static readonly ConcurrentDictionary<(SKTypeface, float), SKFont> fonts = new();
    static readonly Lazy<Face> last = new(() => new(SKTypeface.Default, SKTypeface.Default));

    public static void Add(string name, Face face) => faces[name] = face;
    public static Face Find(string name) => faces.GetValueOrDefault(name) ?? last.Value;

    /// <summary>Opens a font file once. A missing one is replaced by the system's font.</summary>
    public static SKTypeface Open(string file) => files.GetOrAdd(file, static file =>
    {
        if (File.Exists(file) && SKTypeface.FromFile(file) is { } opened) return opened;
        Journal.WarnOnce($"The font {file} is missing; a font of the system stands in");
        return SKTypeface.FromFamilyName("Noto Sans SC") ?? SKTypeface.Default;
    });

    internal static SKFont Font(SKTypeface typeface, float size) => fonts.GetOrAdd((typeface, size), static key =>
        new(key.Item1, key.Item2) { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None });

    /// <summary>The font that draws a letter in a lettering.</summary>
    internal static SKFont For(Face face, int letter, float size)
    {
        if (Font(face.Main, size) is var main && main.ContainsGlyph(letter) && !face.Others.Contains((char)letter)) return main;
        if (Font(face.Spare, size * face.SpareSize) is var spare && spare.ContainsGlyph(letter)) return spare;
        return Font(found.GetOrAdd(letter, static letter => SKFontManager.Default.MatchCharacter(letter) ?? SKTypeface.Default), size);
    }
}
