namespace Fenwaith.Engine;

/// <summary>A text that can be edited, with its caret and selection. Indices never split a surrogate pair.</summary>
internal sealed class EditableText
{
    public string Text { get; private set; } = "";
    public int MaxLength { get; set; }

    /// <summary>Whether the letters are hidden. The text can't be copied then, and counts as a single word.</summary>
    public bool IsMasked { get; set; }

    public int Caret { get; private set; } // index of the caret, which is one end of the selection

    /// <summary>Index at which the selection was started. It can be on either side of the caret.</summary>
    public int SelectionAnchor { get; private set; }

    /// <summary>Time at which the caret was last placed. It starts to blink then.</summary>
    public double CaretTime { get; private set; }

    public bool HasSelection => SelectionAnchor != Caret;
    public int SelectionStart => Math.Min(SelectionAnchor, Caret);
    public int SelectionEnd => Math.Max(SelectionAnchor, Caret);
    public string SelectedText => Text[SelectionStart..SelectionEnd];

    /// <summary>Replaces the whole text, and moves the caret to its end if the text has changed.</summary>
    public void SetText(string text)
    {
        text = RemoveInvalidCharacters(text, MaxLength > 0 ? MaxLength : int.MaxValue);
        if (Text == text) return;
        Text = text;
        Select(text.Length, text.Length);
    }

    public void Select(int anchor, int caret) =>
        (SelectionAnchor, Caret, CaretTime) = (anchor, caret, Clock.RealTime);

    public void SelectWordAt(int index)
    {
        // Search from behind the letter, which may be the first of its word.
        var start = FindPreviousWordStart(GetNextIndex(index));
        Select(start, FindWordEnd(index));
    }

    /// <summary>Replaces the selection with a text, or with as much of it as fits.</summary>
    /// <returns>False if there was nothing to insert or to replace.</returns>
    public bool TryInsert(string text) => TryReplace(SelectionStart, SelectionEnd, text);

    /// <summary>Deletes the selection or, if there is none, everything between the caret and an index.</summary>
    /// <returns>False if there was nothing to delete.</returns>
    public bool TryDelete(int index)
    {
        if (HasSelection) return TryInsert("");
        return TryReplace(Math.Min(Caret, index), Math.Max(Caret, index), "");
    }

    private bool TryReplace(int start, int end, string text)
    {
        var keptLength = Text.Length - (end - start);
        text = RemoveInvalidCharacters(text, MaxLength > 0 ? Math.Max(0, MaxLength - keptLength) : int.MaxValue);
        if (text.Length == 0 && start == end) return false;
        SetText(string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(end)));
        var caret = start + text.Length;
        Select(caret, caret);
        return true;
    }

    public int GetPreviousIndex(int index) =>
        index > 1 && char.IsLowSurrogate(Text[index - 1]) ? index - 2 : Math.Max(0, index - 1);

    public int GetNextIndex(int index) =>
        index + 1 < Text.Length && char.IsHighSurrogate(Text[index]) ? index + 2 : Math.Min(Text.Length, index + 1);

    public int FindPreviousWordStart(int index)
    {
        if (IsMasked) return 0; // stopping at words would reveal where a password has spaces
        while (index > 0 && !char.IsLetterOrDigit(Text[index - 1])) index--;
        while (index > 0 && char.IsLetterOrDigit(Text[index - 1])) index--;
        return index;
    }

    public int FindNextWordStart(int index)
    {
        index = FindWordEnd(index);
        while (index < Text.Length && !char.IsLetterOrDigit(Text[index])) index++;
        return index;
    }

    private int FindWordEnd(int index)
    {
        while (index < Text.Length && (IsMasked || char.IsLetterOrDigit(Text[index]))) index++;
        return index;
    }

    /// <summary>Replaces tabs and line breaks, removes invisible characters, and cuts the text.</summary>
    private static string RemoveInvalidCharacters(string text, int maxLength)
    {
        if (!text.All(IsAllowed))
        {
            var textWithSpaces = text.Select(static character => character is '\n' or '\t' ? ' ' : character);
            text = string.Concat(textWithSpaces.Where(IsAllowed));
        }
        if (text.Length <= maxLength) return text;
        var splitsPair = maxLength > 0 && char.IsHighSurrogate(text[maxLength - 1]);
        return text[..(splitsPair ? maxLength - 1 : maxLength)];
    }

    private static bool IsAllowed(char character) => char.GetUnicodeCategory(character) is not (
        UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);
}
