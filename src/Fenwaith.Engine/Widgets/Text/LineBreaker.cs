namespace Fenwaith.Engine;

/// <summary>Places the letters of a text, and breaks or cuts long lines. Call EndLine after the last.</summary>
internal sealed class LineBreaker
{
    private const char Ellipsis = '\u2026', NoBreakSpace = '\u00A0', MissingCharacter = '\u25A1';

    /// <summary>Width of all digits in a style with equally wide ones, as a multiple of the zero's own width.</summary>
    private const float FixedDigitWidth = 1.02f;

    private readonly List<TextLayout.Letter> _letters = [];
    private readonly List<float> _lineWidths = [], _lineTops = [];
    private TextStyle _style;
    private float _maxWidth, _lineHeight, _nextTop;
    private Line _line; // the line that is being written

    private struct Line(int firstLetter)
    {
        public readonly int FirstLetter = firstLetter;

        /// <summary>Index of the letter after the last space or, without one, of the first letter.</summary>
        public int LastWordStart = firstLetter;

        /// <summary>Where the next letter begins. This includes the letter spacing after the previous one.</summary>
        public float X;
        public char PreviousCharacter;
        public FontWeight PreviousWeight;
        public bool IsTruncated; // whether the line already ends with an ellipsis
    }

    public ReadOnlySpan<TextLayout.Letter> Letters => CollectionsMarshal.AsSpan(_letters);
    public ReadOnlySpan<float> Widths => CollectionsMarshal.AsSpan(_lineWidths);
    public ReadOnlySpan<float> Tops => CollectionsMarshal.AsSpan(_lineTops);

    private int LineIndex => _lineWidths.Count;

    /// <param name="width">The width that is available for each line.</param>
    public void Begin(in TextStyle style, float width, float lineHeight)
    {
        _letters.Clear();
        _lineWidths.Clear();
        _lineTops.Clear();
        _style = style;
        _maxWidth = width;
        _lineHeight = lineHeight;
        _nextTop = 0;
        _line = new(firstLetter: 0);
    }

    /// <summary>Adds a character of the text. If the line is too long then, breaks or truncates it.</summary>
    public void Write(char character, Color? color, bool isBold)
    {
        if (character == '\r') return;
        if (character == '\n')
        {
            EndLine();
            return;
        }
        if (_line.IsTruncated) return;
        var weight = isBold ? FontWeight.Bold : _style.Weight;
        var face = Fonts.GetFace(weight);
        var isMissing = !face.HasCharacter(character);
        if (isMissing && IsInvisible(character))
        {
            // Add a letter all the same: a text entry finds letters by their index in the text.
            _letters.Add(new(RichText.WordJoiner, _line.X, LineIndex, weight, color));
            return;
        }
        AddLetter(isMissing ? MissingCharacter : character, face, weight, color);
        if (character == ' ')
        {
            _line.LastWordStart = _letters.Count;
            return;
        }
        var isTooLong = _line.X - _style.Spacing > _maxWidth;
        if (isTooLong && _style.Fit == TextFit.Wrap) BreakLine();
        else if (isTooLong && _style.Fit == TextFit.Cut) CutWithEllipsis();
    }

    /// <summary>Ends the line. Trailing spaces count, so that the caret can follow them.</summary>
    public void EndLine()
    {
        var isEmpty = _line.X <= 0;
        AddLine(isEmpty ? 0 : MathF.Max(0, _line.X - _style.Spacing), _style.ParagraphGap);
        _line = new(_letters.Count);
    }

    private void AddLetter(char character, FontFace face, FontWeight weight, Color? color)
    {
        var hasKerning = _line.PreviousCharacter != 0 && weight == _line.PreviousWeight && !_style.HasFixedWidthDigits;
        if (hasKerning) _line.X += face.GetKerning(_line.PreviousCharacter, character) * _style.Size;
        var ownWidth = face.GetAdvance(character);
        var hasFixedWidth = _style.HasFixedWidthDigits && char.IsAsciiDigit(character);
        var reservedWidth = hasFixedWidth ? face.GetAdvance('0') * FixedDigitWidth : ownWidth;
        var margin = (reservedWidth - ownWidth) / 2;
        _letters.Add(new(character, _line.X + margin * _style.Size, LineIndex, weight, color));
        _line.X += reservedWidth * _style.Size + _style.Spacing;
        _line.PreviousCharacter = character;
        _line.PreviousWeight = weight;
    }

    /// <summary>Whether to show nothing for a missing character, instead of a box.</summary>
    private static bool IsInvisible(char character)
    {
        var category = char.GetUnicodeCategory(character);
        return category is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark
            || char.IsLowSurrogate(character); // one box is enough for a surrogate pair
    }

    /// <summary>Moves the last word to the next line. A word that is longer than a line is split.</summary>
    private void BreakLine()
    {
        var isSingleWord = _line.LastWordStart == _line.FirstLetter;
        var startIndex = isSingleWord ? _letters.Count - 1 : _line.LastWordStart;
        if (startIndex <= _line.FirstLetter) return;
        var letters = CollectionsMarshal.AsSpan(_letters);
        var offset = letters[startIndex].X;
        AddLine(GetLineWidth(startIndex), gap: 0);
        for (var i = startIndex; i < letters.Length; i++)
            letters[i] = letters[i] with { X = letters[i].X - offset, Line = LineIndex };
        _line = new(startIndex)
        {
            X = _line.X - offset,
            PreviousCharacter = _line.PreviousCharacter,
            PreviousWeight = _line.PreviousWeight,
        };
    }

    private void AddLine(float lineWidth, float gap)
    {
        _lineWidths.Add(lineWidth);
        _lineTops.Add(_nextTop);
        _nextTop += _lineHeight + gap;
    }

    private void CutWithEllipsis()
    {
        var ellipsisWidth = Fonts.GetFace(_style.Weight).GetAdvance(Ellipsis) * _style.Size;
        var availableWidth = _maxWidth - ellipsisWidth;
        while (_letters.Count > _line.FirstLetter && GetLineWidth(_letters.Count) > availableWidth)
            _letters.RemoveAt(_letters.Count - 1);
        _line.X = GetLineWidth(_letters.Count);
        _letters.Add(new(Ellipsis, _line.X, LineIndex, _style.Weight, Color: null));
        _line.X += _maxWidth - availableWidth + _style.Spacing;
        _line.IsTruncated = true;
    }

    /// <summary>Returns the width of the line up to a letter, without trailing spaces.</summary>
    private float GetLineWidth(int end)
    {
        while (end > _line.FirstLetter && _letters[end - 1].Character is (' ' or NoBreakSpace)) end--;
        if (end == _line.FirstLetter) return 0;
        var lastLetter = _letters[end - 1];
        return lastLetter.X + Fonts.GetFace(lastLetter.Weight).GetAdvance(lastLetter.Character) * _style.Size;
    }
}
