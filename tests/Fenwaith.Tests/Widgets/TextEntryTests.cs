/*
 * Checks text fields through simulated keys, typing and pointer input. AddEntries places the
 * fields on one screen, and PressKeys and TypeText send input and run the frames that process it.
 * Typed text reaches only the field with the focus, so tests call Focus or click a field first.
 * Results are read from the text, the caret, the selection and the scroll offset.
 */
namespace Fenwaith.Tests;

public sealed class TextEntryTests
{
    private static TextEntry[] AddEntries(params TextEntry[] entries)
    {
        var screen = new Node("Screen") { new ScreenLayer() };
        for (var i = 0; i < entries.Length; i++)
            screen.Add(new Node($"Entry{i}", position: new(0, -60 * i, 0), size: new(300, 50)) { entries[i] });
        Scenes.Root.Add(screen);
        return entries;
    }

    /// <summary>
    /// Keys go down in the given order and are held together for one frame, so a modifier has to
    /// come first. Their release gets a frame of its own, so that the next call is seen as a new
    /// press.
    /// </summary>
    private static void PressKeys(GameHost game, params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys) game.Press(key);
        game.Advance(0.02, frameSeconds: 0.02);
        foreach (var key in keys) game.Release(key);
        game.Advance(0.02, frameSeconds: 0.02);
    }

    private static void TypeText(GameHost game, string text)
    {
        game.Type(text);
        game.Advance(0.02, frameSeconds: 0.02);
    }

    [Fact]
    public void Text_field_supports_typing_selection_and_clipboard()
    {
        using var game = GameHost.Start();
        var editCount = 0;
        var entry = AddEntries(new TextEntry { Text = "old", MaxLength = 20, Edited = () => editCount++ })[0];
        game.Advance(0.02);
        TypeText(game, "nobody writes here");
        Assert.Equal("old", entry.Text);
        entry.Focus();
        // A whole string typed at once counts as a single edit.
        TypeText(game, "Привет, pilot!"); // replaces the old text, which was selected
        Assert.Equal(("Привет, pilot!", 1), (entry.Text, editCount));

        // The caret goes from the end to the start of "pilot!". Shift and Home then select the 8
        // characters before it, which are cut.
        PressKeys(game, Key.LeftControl, Key.Left);
        PressKeys(game, Key.LeftShift, Key.Home);
        PressKeys(game, Key.LeftControl, Key.X);
        Assert.Equal("pilot!", entry.Text);
        PressKeys(game, Key.End);
        PressKeys(game, Key.LeftControl, Key.V);
        PressKeys(game, Key.LeftControl, Key.V);
        // 6 + 8 + 8 = 22 characters would exceed the limit of 20, so the second paste loses its
        // last two.
        Assert.Equal("pilot!Привет, Привет", entry.Text); // truncated to the maximum length

        PressKeys(game, Key.Backspace);
        // The first Backspace removes one letter and this one the rest of the word, which leaves
        // the comma and the space before it.
        PressKeys(game, Key.LeftControl, Key.Backspace);
        PressKeys(game, Key.Home);
        PressKeys(game, Key.Delete);
        TypeText(game, "P\ni\u200Be\U0001F600"); // line breaks become spaces, and invisible characters are removed
        Assert.Equal("P ie\U0001F600ilot!Привет, ", entry.Text);
        // The emoji takes two chars in a .NET string, and one Backspace has to remove both.
        PressKeys(game, Key.Backspace);
        Assert.Equal("P ieilot!Привет, ", entry.Text);
        PressKeys(game, Key.LeftControl, Key.A);
        PressKeys(game, Key.Delete);
        Assert.Equal("", entry.Text);
    }

    [Fact]
    public void Masked_text_can_be_replaced_but_not_copied()
    {
        using var game = GameHost.Start();
        var entries = AddEntries(new TextEntry { Text = "two words", IsMasked = true }, new TextEntry());
        entries[0].Focus();
        game.Advance(0.02);
        var letters = entries[0].View.Layout.Letters.ToArray();
        // Nine bullets stand for nine characters, so the space is masked as well.
        Assert.Equal("•••••••••", string.Concat(letters.Select(static letter => letter.Character)));
        PressKeys(game, Key.LeftControl, Key.C);
        PressKeys(game, Key.LeftControl, Key.X);
        Assert.Equal("two words", entries[0].Text);
        PressKeys(game, Key.Tab);
        PressKeys(game, Key.LeftControl, Key.V);
        // Pasting into the second, unmasked field shows whether copying or cutting put anything on
        // the clipboard.
        Assert.Equal("", entries[1].Text);
    }

    [Fact]
    public void Held_key_repeats_and_a_long_text_scrolls_with_the_caret()
    {
        using var game = GameHost.Start();
        var entry = AddEntries(new TextEntry { Margin = 10, Text = new string('m', 100) })[0];
        entry.Focus();
        game.Press(Key.Right);
        game.Advance(0.1);
        // The field is 300 wide with a margin of 10 on both sides, so 280 pixels of text are
        // visible. With the caret at the end, the text is scrolled by everything beyond that.
        Assert.Equal(entry.View.Layout.LineWidths[0] - 280, entry.View.ScrollToCaret(), tolerance: 0.01f);
        game.Release(Key.Right);
        game.Press(Key.Left);
        game.Advance(0.02);
        Assert.Equal(99, entry.Content.Caret);
        // A held key waits before it repeats, and after about 0.32 seconds the caret has still
        // moved only once.
        game.Advance(0.3);
        Assert.Equal(99, entry.Content.Caret);
        game.Advance(1.1);
        // The range is wide because the number of repeats depends on the delay and on how frames
        // fall.
        Assert.InRange(entry.Content.Caret, 60, 80);
        game.Release(Key.Left);
        PressKeys(game, Key.Home);
        Assert.Equal(0, entry.View.ScrollToCaret());
    }

    [Fact]
    public void Pointer_sets_the_caret_and_selects_letters_and_words()
    {
        using var game = GameHost.Start();
        var entry = AddEntries(new TextEntry { Text = "one two three" })[0];
        game.Advance(0.02);
        // One pixel to the right of the caret position makes this index the nearest one, and 25
        // pixels down is the middle of the field's height of 50.
        Vector2 GetLetterPosition(int index) => entry.Node.Area.TopLeft + new Vector2(entry.View.GetCaretPosition(index) + 1, -25);
        game.MovePointer(GetLetterPosition(4));
        game.PressPointer();
        game.Advance(0.02);
        // A click sets the caret without selecting anything, while Focus selects the whole text.
        Assert.True(entry is { HasFocus: true, Content: { HasSelection: false, Caret: 4 } });
        game.MovePointer(GetLetterPosition(7));
        game.Advance(0.02);
        game.ReleasePointer();
        // Keeps the next press from counting as the second half of a double click.
        game.Advance(1);
        TypeText(game, "2");
        Assert.Equal("one 2 three", entry.Text);

        // Index 8 is inside "three" in "one 2 three", so the double click selects that word.
        game.MovePointer(GetLetterPosition(8));
        for (var i = 0; i < 2; i++)
        {
            game.PressPointer();
            game.Advance(0.05);
            game.ReleasePointer();
            game.Advance(0.05);
        }
        TypeText(game, "3");
        Assert.Equal("one 2 3", entry.Text);
        // A press outside the field takes its focus away, so the typed letter is dropped.
        game.MovePointer(new(100, 100));
        game.PressPointer();
        game.Advance(0.05);
        TypeText(game, "x");
        Assert.Equal("one 2 3", entry.Text);
    }

    [Fact]
    public void Enter_and_Tab_move_to_the_next_field_and_the_last_Enter_submits()
    {
        using var game = GameHost.Start();
        var (sendCount, keyEventCount) = (0, 0);
        var entries = AddEntries(new TextEntry(), new TextEntry(), new TextEntry());
        var button = new Button { Key = Key.Enter, Clicked = () => sendCount++ };
        // The button sits on the screen that AddEntries has just added, so it shares that screen
        // with the fields.
        Scenes.Root.Child(0).Add(new Node("Send", position: new(0, 200, 0)) { button });
        Scenes.Root.Add(new Node("Game") { new KeyListener { OnKeyEvent = () => keyEventCount++ } });
        entries[0].Focus();
        game.Advance(0.02);
        // Gives -1 if no field has the focus.
        int GetFocusedIndex() => Array.FindIndex(entries, static entry => entry.HasFocus);
        PressKeys(game, Key.Enter);
        Assert.Equal(1, GetFocusedIndex());
        PressKeys(game, Key.Tab);
        // Tab wraps around from the last field to the first.
        PressKeys(game, Key.Tab);
        Assert.Equal(0, GetFocusedIndex());
        PressKeys(game, Key.LeftShift, Key.Tab);
        // The first Enter only moved the focus, although the button also has Enter as its key.
        Assert.Equal((2, 0), (GetFocusedIndex(), sendCount));
        PressKeys(game, Key.PadEnter);
        // Enter on the numeric keypad also triggers the button whose key is Enter, and the focus
        // stays in the last field.
        Assert.Equal((2, 1), (GetFocusedIndex(), sendCount));
        PressKeys(game, Key.T);
        Assert.Equal(0, keyEventCount); // typing a T must not open the quick chat
        PressKeys(game, Key.Escape);
        // The Escape that leaves the field is kept from the game too, so it can't also open a menu
        // there.
        Assert.Equal((-1, 0), (GetFocusedIndex(), keyEventCount));
        PressKeys(game, Key.T);
        Assert.True(keyEventCount > 0);
    }

    /// <summary>Calls a method for each key event that reaches the game.</summary>
    private sealed class KeyListener : Component
    {
        public required Action OnKeyEvent { get; init; }

        /// <summary>
        /// Asks for all three key states, so a key that leaks through in only one of them, such as
        /// its release, is noticed. A held key is counted again in every frame.
        /// </summary>
        public override void OnFrame()
        {
            foreach (var key in Enum.GetValues<Key>())
                if (Controls.WentDown(key) || Controls.IsDown(key) || Controls.WentUp(key)) OnKeyEvent();
        }
    }
}
