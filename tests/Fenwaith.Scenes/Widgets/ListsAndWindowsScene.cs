using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Tests scrolling and text input with a list of 10,000 rows, a chat, a form, a sliding panel, and two windows on top of each other.
/// </summary>
public sealed class ListsAndWindowsScene : VisualScene
{
    private const int Players = 10_000;

    private readonly Label _lines = new() { Text = string.Join('\n', Enumerable.Range(0, 60).Select(GetChatLine)) };
    private readonly TextEntry _line = new() { MaxLength = 80 };
    private readonly TextEntry _name = new() { MaxLength = 16 };
    private readonly TextEntry _password = new() { IsMasked = true };
    private Node _question = new(""), _warning = new("");
    private readonly Hand _hand = new();
    private Animator? _slide;
    private EntryLook? _nameLook;

    private static Phrase Say(string english) => new(english, english, english);
    private static string GetChatLine(int number, string text) => $"<color=#8fb4ff>Kestrel {number}:</color> {text}";
    private static string GetChatLine(int place) =>
        GetChatLine(60 - place, "Прикрываю справа, going around the rocks and then up to the base");

    public override Node Build()
    {
        _question = Dialogs.Message("Question", controller: null, IconSet.Info, Theme.Action, Say("Rename your vehicle?"),
            Dialogs.MessageText(Say("Others will see its new name in the next battle.")),
            Dialogs.Answers(
                Buttons.Answer(Say("Not now"), () => Fade.Hide(_question)).OnKey(Key.Escape),
                Buttons.MainAnswer(Say("Rename"), () => Fade.Show(_warning))));
        _warning = Dialogs.Message("Warning", controller: null, IconSet.Warning, Theme.Bad, Say("That name is taken"),
            Dialogs.Answers(Buttons.MainAnswer(Say("OK"), () => Fade.Hide(_warning))),
            Dialogs.CloseOnEscape(() => Fade.Hide(_warning)));
        _question.IsOn = _warning.IsOn = false;
        var side = Kit.Column().Pad(30, 28).With(Frames.Window()).And(
            Kit.Text(Say("A panel from the right"), Theme.Title),
            Kit.Space(),
            Buttons.Secondary(Say("Back"), () => _slide!.Set("State", 0)).OnKey(Key.Escape));
        side.PinSide(isRight: true, 460).SlidesFrom(Slides.Right, out _slide, "MenuPanelAnim");
        return new("Lists")
        {
            _hand,
            new Node("Screen") { new ScreenLayer(), Frames.Background(), Page(), side },
            _question,
            _warning,
        };
    }

    private Node Page()
    {
        var rows = new RowList { CreateRow = MakeRow, FillRow = static (row, index) => row.Get<Row>()!.Show(index) };
        rows.Show(Players);
        return Kit.Columns().Gap(20).Fill(Theme.ScreenMargin).Named("Page").And(
            Kit.Column().Gap(14).Pad(24).Card().Grow().And(
                Kit.Text(Say("10,000 players"), Theme.Lead),
                Scrolls.List(rows)),
            Kit.Column().Pad(24).Card().Grow().And(
                Scrolls.Chat(Entries.Writing(_line, Say("Write a message"), IconSet.Send, Send), _lines)),
            Kit.Column().Gap(16).Pad(24).Card().Grow().And(
                Entries.Named(Say("Name"), _name, out _nameLook),
                Entries.Named(Say("Password"), _password, out _),
                Kit.Space(),
                Buttons.Secondary(Say("Panel"), () => _slide!.Set("State", 1)),
                Buttons.Main(Say("Save"), () => Fade.Show(_question))));
    }

    private void Send()
    {
        _lines.Text = $"{GetChatLine(0, RichText.Escape(_line.Text))}\n{_lines.Text}";
        _line.Text = "";
    }

    private static Node MakeRow()
    {
        var name = Frames.Text("", side: -1).WithEllipsis();
        var rank = Frames.Number("", Theme.Small, Theme.Soft, side: 1);
        var row = Kit.Row(Kit.Text(name).Grow(), Kit.Text(rank)).Pad(16, 0).Clickable(static () => { });
        return row.With(new Row { PlayerName = name, Rank = rank });
    }

    private sealed class Row : Component
    {
        public required Label PlayerName { get; init; }
        public required Label Rank { get; init; }

        public void Show(int index)
        {
            var nick = index % 2 == 0 ? "Kestrel" : "Дозор";
            PlayerName.Text = $"{nick} of the {index + 1}th patrol";
            Rank.Text = NumberFormatter.FormatGrouped(index + 1);
        }
    }

    /// <summary>Operates the widgets with simulated mouse and keyboard input.</summary>
    public override IEnumerator<Wait> Play()
    {
        yield return Photograph("1-begin");
        Hand.Point(Scenes.Find("Rows")!.Parent!);
        for (var i = 0; i < 10; i++)
        {
            Hand.Wheel(-3);
            yield return Wait.Seconds(0.05);
        }
        yield return Wait.Seconds(0.5);
        yield return Photograph("2-wheel");
        foreach (var area in All<ScrollArea>()) area.ScrollPosition = new(0, 0.0004f);
        yield return Wait.Seconds(0.5);
        yield return Photograph("3-near-the-end");

        yield return _hand.Click(_line.Node);
        Hand.Type("Все на базу, now! <b>no marks</b> \u4F60\u597D \U0001F600");
        yield return Wait.Seconds(0.1);
        yield return Photograph("4-writing");
        yield return _hand.Press(Key.Enter);
        foreach (var area in All<ScrollArea>()) area.ScrollPosition = new(0, 1);
        yield return Wait.Seconds(0.1);
        yield return Photograph("5-sent");

        yield return _hand.Click(_name.Node);
        Hand.Type("Беркут Kestrel");
        yield return _hand.Press(Key.LeftShift, Key.Home);
        yield return Photograph("6-selected");
        _nameLook!.Refuse("Such a name has up to 12 letters, and only one alphabet.");
        yield return _hand.Press(Key.Enter);
        Hand.Type("secret");
        yield return Wait.Seconds(0.1);
        yield return Photograph("7-form");

        yield return _hand.Press(Key.Enter);
        yield return Wait.Seconds(0.04);
        yield return Photograph("8-window-comes");
        yield return Wait.Seconds(0.3);
        yield return _hand.Press(Key.Enter);
        yield return Wait.Seconds(0.3);
        yield return Photograph("9-window-over-window");
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.3);
        yield return Photograph("10-one-closed");
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.3);
        yield return _hand.Click(Scenes.Find("Panel")!);
        yield return Wait.Seconds(0.05);
        yield return Photograph("11-panel-comes");
        yield return Wait.Seconds(0.3);
        yield return Photograph("12-panel");
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.3);
        yield return Photograph("13-back");
    }
}
