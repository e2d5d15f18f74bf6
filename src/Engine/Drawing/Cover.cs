/*
 * Marks each 80-unit cell that a box touches as a bit, one ushort per row, then reads the bits
 * back as rectangles, widest run first and then downwards, clearing what it takes so that no cell
 * is given out twice.
 */
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Finds few rectangles that hold many small ones. They lie on a grid and never overlap.</summary>
static class Cover
{
    /// <summary>
    /// 1280 / 80 makes 16 columns, just the bits of a ushort; a smaller cell would need a wider
    /// type in the rows.
    /// </summary>
    const int cell = 80, columns = Drawing.Width / cell, rows = Drawing.Height / cell;

    public static SKRect[] Of(IEnumerable<SKRect> boxes)
    {
        Span<ushort> taken = stackalloc ushort[rows];
        foreach (var box in boxes)
        {
            // Rounds outwards: a box from 70 to 170 takes columns 0 to 2, mask 0b111.
            var (left, right) = (Math.Max((int)(box.Left / cell), 0), Math.Min((int)MathF.Ceiling(box.Right / cell), columns));
            var (top, bottom) = (Math.Max((int)(box.Top / cell), 0), Math.Min((int)MathF.Ceiling(box.Bottom / cell), rows));
            // A box beside the grid must stop here, before its bounds become shifts.
            if (left >= right) continue;
            for (var row = top; row < bottom; row++) taken[row] |= (ushort)((1 << right) - (1 << left));
        }
        var found = new List<SKRect>();
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                var width = 0;
                while (column + width < columns && (taken[row] >> (column + width) & 1) != 0) width++;
                if (width == 0) continue;
                // As far down as the same columns are taken.
                var run = (ushort)((1 << (column + width)) - (1 << column));
                var height = 0;
                while (row + height < rows && (taken[row + height] & run) == run) taken[row + height++] &= (ushort)~run;
                found.Add(SKRect.Create(column * cell, row * cell, width * cell, height * cell));
            }
        return [.. found];
    }
}
