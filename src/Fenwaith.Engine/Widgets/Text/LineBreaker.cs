using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>Places letters one by one, and breaks lines at spaces.</summary>
internal sealed class LineBreaker
{
    private const char Ellipsis = '\u2026', NoBreakSpace = '\u00A0', MissingCharacter = '\u25A1';

    private readonly List<TextLayout.Letter> _letters = [];
    private readonly List<float> _widths = [], _tops = [];
    private TextStyle _style;
    private float _width, _lineHeight;

    // The current line
    private float _x, _nextTop;
    private int _lineStart, _wordStart;
    private char _previousCharacter;
    private FontWeight _previousWeight;
    private bool _isLineTruncated;

    public ReadOnlySpan<TextLayout.Letter> Letters => CollectionsMarshal.AsSpan(_letters);

    /// <summary>The width of each line.</summary>
    public ReadOnlySpan<float> Widths => CollectionsMarshal.AsSpan(_widths);

    /// <summary>The distance of each line from the top of the text.</summary>
    public ReadOnlySpan<float> Tops => CollectionsMarshal.AsSpan(_tops);

    /// <summary>Starts a new text.</summary>
    /// <param name="width">The width that is available for each line.</param>
    public void Begin(in TextStyle style, float width, float lineHeight)
    {
        _letters.Clear();
        _widths.Clear();
        _tops.Clear();
        (_style, _width, _lineHeight, _nextTop) = (style, width, lineHeight, 0);
        BeginLine();
    }

    private void BeginLine() =>
        (_x, _previousCharacter, _lineStart, _wordStart, _isLineTruncated) = (0, '\0', _letters.Count, -1, false);

    public void Write(char character, Color? color, bool isBold)
    {
        if (character == '\r') return;
        if (character == '\n')
        {
            EndLine();
            return;
        }
        if (_isLineTruncated) return;
        var weight = isBold ? FontWeight.Bold : _style.Weight;
        var face = Fonts.GetFace(weight);
        if (!face.HasCharacter(character) && !TryReplaceMissing(ref character))
        {
            _letters.Add(new(RichText.WordJoiner, _x, _widths.Count, weight, color));
            return;
        }
        Add(character, face, weight, color);
        if (character == ' ') _wordStart = _letters.Count;
        else if (_x - _style.Spacing > _width && _style.Fit == TextFit.Wrap) BreakLine();
        else if (_x - _style.Spacing > _width && _style.Fit == TextFit.Cut) CutWithEllipsis();
    }

    private void Add(char character, FontFace face, FontWeight weight, Color? color)
    {
        if (_previousCharacter != 0 && weight == _previousWeight && !_style.HasFixedWidthDigits)
            _x += face.GetKerning(_previousCharacter, character) * _style.Size;
        var advance = face.GetAdvance(character);
        var letterWidth = _style.HasFixedWidthDigits && char.IsAsciiDigit(character) ? face.GetAdvance('0') * 1.02f : advance;
        _letters.Add(new(character, _x + (letterWidth - advance) / 2 * _style.Size, _widths.Count, weight, color));
        _x += letterWidth * _style.Size + _style.Spacing;
        (_previousCharacter, _previousWeight) = (character, weight);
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
        var startIndex = _wordStart > _lineStart ? _wordStart : _letters.Count - 1;
        if (startIndex <= _lineStart) return;
        var letters = CollectionsMarshal.AsSpan(_letters);
        var offset = letters[startIndex].X;
        AddLine(GetLineWidth(startIndex), gap: 0);
        for (var i = startIndex; i < letters.Length; i++)
            letters[i] = letters[i] with { X = letters[i].X - offset, Line = _widths.Count };
        (_x, _lineStart, _wordStart) = (_x - offset, startIndex, -1);
    }

    private void AddLine(float lineWidth, float gap)
    {
        _widths.Add(lineWidth);
        _tops.Add(_nextTop);
        _nextTop += _lineHeight + gap;
    }

    private void CutWithEllipsis()
    {
        var availableWidth = _width - Fonts.GetFace(_style.Weight).GetAdvance(Ellipsis) * _style.Size;
        while (_letters.Count > _lineStart && GetLineWidth(_letters.Count) > availableWidth)
            _letters.RemoveAt(_letters.Count - 1);
        _x = GetLineWidth(_letters.Count);
        _letters.Add(new(Ellipsis, _x, _widths.Count, _style.Weight, Color: null));
        _x += _width - availableWidth + _style.Spacing;
        _isLineTruncated = true;
    }

    /// <summary>Returns the width of the line up to a letter, without trailing spaces.</summary>
    private float GetLineWidth(int end)
    {
        while (end > _lineStart && _letters[end - 1].Character is ' ' or NoBreakSpace) end--;
        if (end == _lineStart) return 0;
        var lastLetter = _letters[end - 1];
        return lastLetter.X + Fonts.GetFace(lastLetter.Weight).GetAdvance(lastLetter.Character) * _style.Size;
    }

    public void EndLine()
    {
        AddLine(MathF.Max(0, _x - (_x > 0 ? _style.Spacing : 0)), _style.ParagraphGap);
        BeginLine();
    }
}
