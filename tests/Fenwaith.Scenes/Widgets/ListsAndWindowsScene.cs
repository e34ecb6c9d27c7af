/*
 * Builds a page with three columns (player list, chat, form), a side panel and two windows, then
 * operates them in Play as a user would. Build has to run first, because it creates the windows
 * and, through BuildPage, the outline of the name field that Play uses. The widgets are linked by
 * shared fields: buttons fade the windows in and out or set the panel animator's state, and
 * SendMessage moves text from the chat entry to the chat label. Most steps in Play depend on the
 * focus and the open windows left by the step before, so their order matters.
 */
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Tests scrolling and text input with a list of 10,000 rows, a chat, a form, a sliding panel, and two windows on top of each other.
/// </summary>
public sealed class ListsAndWindowsScene : VisualScene
{
    private const int PlayerCount = 10_000;

    private readonly Label _chatLabel = new() { Text = string.Join('\n', Enumerable.Range(0, 60).Select(GetChatLine)) };
    private readonly TextEntry _chatEntry = new() { MaxLength = 80 };
    private readonly TextEntry _nameEntry = new() { MaxLength = 16 };
    private readonly TextEntry _passwordEntry = new() { IsMasked = true };
    /// <summary>
    /// Empty nodes keep these fields non-null until Build replaces them. The button handlers read
    /// the fields when clicked, not when created, so the question's "Rename" can open a warning
    /// window that is built after it.
    /// </summary>
    private Node _questionWindow = new(""), _warningWindow = new("");
    private readonly SimulatedInput _input = new();
    /// <summary>
    /// Links the panel to its two buttons: "Panel" sets "State" to 1 to bring it in, and "Back"
    /// sets it to 0 to send it away.
    /// </summary>
    private readonly Animator _panelAnimator = new();
    private TextFieldOutline? _nameFieldOutline;

    /// <summary>
    /// Repeats one text for all three arguments, so these test texts need no translation.
    /// </summary>
    private static Phrase CreatePhrase(string english) => new(english, english, english);
    private static string GetChatLine(int playerNumber, string text) => $"<color=#8fb4ff>Kestrel {playerNumber}:</color> {text}";
    /// <summary>
    /// Counts down, from player 60 at index 0 to player 1 at index 59, so the highest number is on
    /// top, where SendMessage also puts new lines.
    /// </summary>
    private static string GetChatLine(int index) =>
        GetChatLine(60 - index, "Прикрываю справа, going around the rocks and then up to the base");

    public override Node Build()
    {
        _questionWindow = Dialogs.BuildMessage("Question", controller: null, IconSet.Info, Theme.PrimaryColor,
            CreatePhrase("Rename your vehicle?"),
            Dialogs.BuildMessageText(CreatePhrase("Others will see its new name in the next battle.")),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(CreatePhrase("Not now"), () => Fade.Hide(_questionWindow)).WithShortcut(Key.Escape),
                Buttons.BuildPrimaryAnswerButton(CreatePhrase("Rename"), () => Fade.Show(_warningWindow))));
        _warningWindow = Dialogs.BuildMessage("Warning", controller: null, IconSet.Warning, Theme.DangerColor,
            CreatePhrase("That name is taken"),
            Dialogs.BuildAnswerButtons(Buttons.BuildPrimaryAnswerButton(CreatePhrase("OK"), () => Fade.Hide(_warningWindow))),
            Dialogs.BuildEscapeButton(() => Fade.Hide(_warningWindow)));
        // Both windows start switched off and appear only through Fade.Show.
        _questionWindow.IsOn = _warningWindow.IsOn = false;
        var sidePanel = Layout.Column().Pad(30, 28).With(Frames.CreateWindowBackground()).WithChildren(
            Layout.Text(CreatePhrase("A panel from the right"), Theme.TitleFontSize),
            Layout.Space(),
            Buttons.BuildSecondaryButton(CreatePhrase("Back"), () => _panelAnimator.Set("State", 0)).WithShortcut(Key.Escape));
        sidePanel.PinToSide(isRight: true, 460).SlideFrom(SlideAnimations.RightOfScreen, _panelAnimator);
        return new("Lists")
        {
            _input,
            new Node("Screen") { new ScreenLayer(), Backdrops.BuildBackground(), BuildPage(), sidePanel },
            _questionWindow,
            _warningWindow,
        };
    }

    private Node BuildPage()
    {
        // CreateRow makes a row with empty labels, and FillRow finds its PlayerRow component to
        // write the texts. A row without that component would fail here.
        var rows = new RowList { CreateRow = CreateRow, FillRow = static (row, index) => row.Get<PlayerRow>()!.ShowPlayer(index) };
        rows.Show(PlayerCount);
        return Layout.CreateStretchedRow().Gap(20).Fill(Theme.ScreenMargin).Named("Page").WithChildren(
            Layout.Column().Gap(14).Pad(24).WithPanel().Grow().WithChildren(
                Layout.Text(CreatePhrase("10,000 players"), Theme.LeadFontSize),
                ScrollViews.BuildList(rows)),
            Layout.Column().Pad(24).WithPanel().Grow().WithChildren(
                ScrollViews.BuildChat(
                    TextFields.BuildFieldWithButton(_chatEntry, CreatePhrase("Write a message"), IconSet.Send, SendMessage), _chatLabel)),
            Layout.Column().Gap(16).Pad(24).WithPanel().Grow().WithChildren(
                TextFields.BuildLabelledField(CreatePhrase("Name"), _nameFieldOutline = TextFields.CreateOutline(_nameEntry)),
                TextFields.BuildLabelledField(CreatePhrase("Password"), TextFields.CreateOutline(_passwordEntry)),
                Layout.Space(),
                Buttons.BuildSecondaryButton(CreatePhrase("Panel"), () => _panelAnimator.Set("State", 1)),
                Buttons.BuildPrimaryButton(CreatePhrase("Save"), () => Fade.Show(_questionWindow))));
    }

    private void SendMessage()
    {
        // Only the typed text is escaped, so marks such as <b> show up as plain characters while
        // the coloured name added by GetChatLine keeps its formatting. The entry is cleared
        // afterwards, since its text is read here.
        _chatLabel.Text = $"{GetChatLine(0, RichText.Escape(_chatEntry.Text))}\n{_chatLabel.Text}";
        _chatEntry.Text = "";
    }

    private static Node CreateRow()
    {
        var nameLabel = Labels.CreateLabel("", alignment: Alignment.Start).WithEllipsis();
        var rankLabel = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.End);
        var row = Layout.Row(Layout.Text(nameLabel).Grow(), Layout.Text(rankLabel)).Pad(16, 0).MakeClickable(static () => { });
        return row.With(new PlayerRow { NameLabel = nameLabel, RankLabel = rankLabel });
    }

    private sealed class PlayerRow : Component
    {
        public required Label NameLabel { get; init; }
        public required Label RankLabel { get; init; }

        /// <summary>
        /// Overwrites both texts, so nothing of an earlier player stays in the row. The index
        /// starts at 0 and the shown number at 1: index 9,999 gives 10,000.
        /// </summary>
        public void ShowPlayer(int index)
        {
            var nick = index % 2 == 0 ? "Kestrel" : "Дозор";
            NameLabel.Text = $"{nick} of the {index + 1}th patrol";
            RankLabel.Text = NumberFormatter.FormatGrouped(index + 1);
        }
    }

    /// <summary>Operates the widgets with simulated mouse and keyboard input.</summary>
    public override IEnumerator<Wait> Play()
    {
        yield return TakeScreenshot("1-begin");
        SimulatedInput.PointAt(Scenes.Find("Rows")!.Parent!);
        for (var i = 0; i < 10; i++)
        {
            SimulatedInput.TurnWheel(-3);
            yield return Wait.ForSeconds(0.05);
        }
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("2-wheel");
        // The position is a fraction of the scroll range, with 0 at the end and 1 at the top. In a
        // list of 10,000 rows, 0.0004 is about four rows from the end, a spot where rounding
        // errors in row positions would show.
        foreach (var area in FindComponents<ScrollArea>()) area.ScrollPosition = new(0, 0.0004f);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("3-near-the-end");

        yield return _input.Click(_chatEntry.Node);
        SimulatedInput.TypeText("Все на базу, now! <b>no marks</b> \u4F60\u597D \U0001F600");
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("4-writing");
        yield return _input.Press(Key.Enter);
        // Goes back to the top, because a sent message becomes the first line of the chat.
        foreach (var area in FindComponents<ScrollArea>()) area.ScrollPosition = new(0, 1);
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("5-sent");

        yield return _input.Click(_nameEntry.Node);
        // These 14 characters fit the field's limit of 16 but break both rules in the error text
        // below, which is shown by a direct call and not by a check.
        SimulatedInput.TypeText("Беркут Kestrel");
        yield return _input.Press(Key.LeftShift, Key.Home);
        yield return TakeScreenshot("6-selected");
        _nameFieldOutline!.ShowError("Such a name has up to 12 letters, and only one alphabet.");
        // No click comes between the two fields, so the script relies on Enter to move the focus
        // to the password, and on the next Enter to act as "Save".
        yield return _input.Press(Key.Enter);
        SimulatedInput.TypeText("secret");
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("7-form");

        yield return _input.Press(Key.Enter);
        // 0.04 s catches the window while it is still fading in; the 0.3 s after it lets the fade
        // end before the next key.
        yield return Wait.ForSeconds(0.04);
        yield return TakeScreenshot("8-window-comes");
        yield return Wait.ForSeconds(0.3);
        yield return _input.Press(Key.Enter);
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("9-window-over-window");
        // Both windows and the side panel react to Escape. This press must close only the upper
        // window, and the next one the question, or picture 10 would not show one window left.
        yield return _input.Press(Key.Escape);
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("10-one-closed");
        yield return _input.Press(Key.Escape);
        yield return Wait.ForSeconds(0.3);
        yield return _input.Click(Scenes.Find("Panel")!);
        yield return Wait.ForSeconds(0.05);
        yield return TakeScreenshot("11-panel-comes");
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("12-panel");
        yield return _input.Press(Key.Escape);
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("13-back");
    }
}
