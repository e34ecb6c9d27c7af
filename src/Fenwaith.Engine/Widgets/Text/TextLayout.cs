using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>Positions of all letters of a text, in the same units as the font size. Y points down.</summary>
internal sealed class TextLayout
{
    /// <param name="X">Distance from the start of the line.</param>
    public readonly record struct Letter(char Character, float X, int Line, FontWeight Weight, Color? Color);

    private const char Ellipsis = '\u2026', NoBreakSpace = '\u00A0', MissingCharacter = '\u25A1';

    private readonly List<Letter> _letters = [];
    private readonly List<float> _lineWidths = [], _lineTops = [];

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(_letters);
    public ReadOnlySpan<float> LineWidths => CollectionsMarshal.AsSpan(_lineWidths);

    /// <summary>Distance of each line from the top of the text.</summary>
    public ReadOnlySpan<float> LineTops => CollectionsMarshal.AsSpan(_lineTops);
    public float LineHeight { get; private set; }
    public Vector2 Size { get; private set; }

    public void Update(string text, in TextStyle style, float width)
    {
        _letters.Clear();
        _lineWidths.Clear();
        _lineTops.Clear();
        LineHeight = style.Size * Fonts.GetFace(style.Weight).LineHeight;
        LineBuilder builder = new(this, style, width);
        RichText.Read(text, builder.Write);
        builder.EndLine();
        Size = new(_lineWidths.Max(), _lineTops[^1] + LineHeight);
    }

    /// <summary>Adds letters one by one, and breaks lines at spaces.</summary>
    private sealed class LineBuilder(TextLayout layout, TextStyle style, float width)
    {
        private float _x, _nextTop;
        private int _lineStart, _wordStart = -1;
        private char _previousCharacter;
        private FontWeight _previousWeight;
        private bool _isLineTruncated;

        public void Write(char character, Color? color, bool isBold)
        {
            if (character == '\r') return;
            if (character == '\n')
            {
                EndLine();
                return;
            }
            if (_isLineTruncated) return;
            var weight = isBold ? FontWeight.Bold : style.Weight;
            var face = Fonts.GetFace(weight);
            if (!face.HasCharacter(character) && !TryReplaceMissing(ref character))
            {
                layout._letters.Add(new(RichText.WordJoiner, _x, layout._lineWidths.Count, weight, color));
                return;
            }
            if (_previousCharacter != 0 && weight == _previousWeight && !style.HasFixedWidthDigits)
                _x += face.GetKerning(_previousCharacter, character) * style.Size;
            var advance = face.GetAdvance(character);
            var letterWidth = style.HasFixedWidthDigits && char.IsAsciiDigit(character) ? face.GetAdvance('0') * 1.02f : advance;
            layout._letters.Add(new(character, _x + (letterWidth - advance) / 2 * style.Size, layout._lineWidths.Count, weight, color));
            _x += letterWidth * style.Size + style.Spacing;
            (_previousCharacter, _previousWeight) = (character, weight);
            if (character == ' ') _wordStart = layout._letters.Count;
            else if (_x - style.Spacing > width && style.Fit == TextFit.Wrap) BreakLine();
            else if (_x - style.Spacing > width && style.Fit == TextFit.Cut) CutWithEllipsis();
        }

        /// <summary>
        /// Replaces a character that is missing in the font with a box. Returns false if nothing should be shown: for invisible characters,
        /// and for the second half of a surrogate pair, so that it gets only one box.
        /// </summary>
        private static bool TryReplaceMissing(ref char character)
        {
            var isInvisible = char.GetUnicodeCategory(character)
                is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark;
            if (isInvisible || char.IsLowSurrogate(character)) return false;
            character = MissingCharacter;
            return true;
        }

        /// <summary>Moves the last word to the next line. A word that is longer than a line is split.</summary>
        private void BreakLine()
        {
            var startIndex = _wordStart > _lineStart ? _wordStart : layout._letters.Count - 1;
            if (startIndex <= _lineStart) return;
            var letters = CollectionsMarshal.AsSpan(layout._letters);
            var offset = letters[startIndex].X;
            AddLine(GetLineWidth(startIndex), gap: 0);
            for (var i = startIndex; i < letters.Length; i++)
                letters[i] = letters[i] with { X = letters[i].X - offset, Line = layout._lineWidths.Count };
            (_x, _lineStart, _wordStart) = (_x - offset, startIndex, -1);
        }

        private void AddLine(float lineWidth, float gap)
        {
            layout._lineWidths.Add(lineWidth);
            layout._lineTops.Add(_nextTop);
            _nextTop += layout.LineHeight + gap;
        }

        private void CutWithEllipsis()
        {
            var availableWidth = width - Fonts.GetFace(style.Weight).GetAdvance(Ellipsis) * style.Size;
            while (layout._letters.Count > _lineStart && GetLineWidth(layout._letters.Count) > availableWidth)
                layout._letters.RemoveAt(layout._letters.Count - 1);
            _x = GetLineWidth(layout._letters.Count);
            layout._letters.Add(new(Ellipsis, _x, layout._lineWidths.Count, style.Weight, Color: null));
            _x += width - availableWidth + style.Spacing;
            _isLineTruncated = true;
        }

        /// <summary>Returns the width of the line up to a letter, without trailing spaces.</summary>
        private float GetLineWidth(int end)
        {
            while (end > _lineStart && layout._letters[end - 1].Character is ' ' or NoBreakSpace) end--;
            if (end == _lineStart) return 0;
            var lastLetter = layout._letters[end - 1];
            return lastLetter.X + Fonts.GetFace(lastLetter.Weight).GetAdvance(lastLetter.Character) * style.Size;
        }

        public void EndLine()
        {
            AddLine(MathF.Max(0, _x - (_x > 0 ? style.Spacing : 0)), style.ParagraphGap);
            (_x, _previousCharacter, _lineStart, _wordStart, _isLineTruncated) = (0, '\0', layout._letters.Count, -1, false);
        }
    }
}

/// <summary>How to handle text that is wider than its area.</summary>
public enum TextFit { Overflow, Wrap, Cut }

internal readonly record struct TextStyle(
    float Size, FontWeight Weight, float Spacing, bool HasFixedWidthDigits, TextFit Fit, float ParagraphGap = 0);
