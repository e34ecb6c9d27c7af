using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows every widget in every state on one page.</summary>
public sealed class WidgetGalleryScene : VisualScene
{
    private static readonly Phrase[] _stateNames =
    [
        CreatePhrase("Normal", "Обычная"),
        CreatePhrase("Pointed", "Под курсором"),
        CreatePhrase("Pressed", "Нажата"),
        CreatePhrase("Off", "Выключена"),
    ];

    private readonly List<Node> _buttons = [];

    private static Phrase CreatePhrase(string english, string russian) => new(english, russian, english);

    public override Node Build() => new("Gallery")
    {
        new Node("Screen")
        {
            new ScreenLayer(),
            Frames.Background(),
            Layout.Row().Gap(60).CrossAlign(-1).Pin(0.5f, 1, 0, Theme.ScreenMargin).WithChildren(
                Layout.Column(BuildButtons(), BuildBars(), BuildIcons(), BuildFonts()).Gap(16).CrossAlign(-1),
                Layout.Column(BuildTexts(), BuildImages(), BuildChoices(), BuildMessage()).Gap(26)),
        },
    };

    private Node BuildButtons()
    {
        var (mainRow, secondaryRow) = (Layout.Row().Gap(12), Layout.Row().Gap(12));
        foreach (var state in _stateNames)
        {
            _buttons.Add(Buttons.Primary(state, static () => { }, height: Buttons.SecondaryHeight).Named($"{state.Name}Main"));
            mainRow.Add(_buttons[^1]);
            _buttons.Add(Buttons.Secondary(state, static () => { }, IconSet.Shop).Named($"{state.Name}Quiet"));
            secondaryRow.Add(_buttons[^1]);
        }
        foreach (var disabledButton in _buttons.TakeLast(2)) disabledButton.Get<Button>()!.IsEnabled = false;
        return BuildGroup("Buttons", mainRow, secondaryRow,
            Layout.Row(UiElements.Chip(UiText.Victory, Theme.Good, IconSet.Check), UiElements.LoadingIndicator()).Gap(30));
    }

    private static Node BuildBars()
    {
        var roundButtons = new Node("Round").Size(180, 70);
        roundButtons.Add(Frames.RoundHudButton("Rocket", 31, IconSet.Rocket, Theme.Good, "R", out _).Pin(0, 0.5f, 10));
        roundButtons.Add(Frames.RoundHudButton("Shell", 31, IconSet.Shell, Theme.Action, "LMB", out var reloadArc).Pin(1, 0.5f, 10));
        reloadArc.EndFraction = 0.6f;
        return BuildGroup("Bars, plates, keys", Layout.Row().Gap(30).WithChildren(
            Layout.Column().Gap(14).Width(352).WithChildren(
                UiElements.ProgressBar(new() { Fill = 0.7f }, Theme.Good, 18),
                UiElements.ProgressBar(new() { Fill = 0.5f }, Theme.Action, 8, nextValueBar: new() { Fill = 0.6f })),
            Layout.Column().Gap(14).CrossAlign(-1).WithChildren(
                Layout.Row(UiElements.Tier(1), UiElements.Tier(4), UiElements.Tier(7), UiElements.Tier(10)),
                Layout.Row(UiElements.Key("F"), UiElements.Key("LMB"), UiElements.Key("Shift")),
                RankBadges.Stars(out _)),
            roundButtons));
    }

    private static Node BuildIcons()
    {
        var (iconGroup, row) = (BuildGroup("Signs"), Layout.Row());
        foreach (var (name, shape) in IconSet.All)
        {
            if (row.ChildCount % 16 == 0) iconGroup.Add(row = Layout.Row().Gap(14));
            row.Add(UiElements.Icon(shape, 34, name switch { "Coin" => Theme.Coin, "Gold" => Theme.Gold, _ => Theme.Text }));
        }
        return iconGroup;
    }

    private static Node BuildFonts() => BuildGroup("Type",
        Layout.Value("Battle Бой", Theme.Big, weight: FontWeight.Bold),
        Layout.Value("SETH CANNON", Theme.Title),
        Layout.Value("Прикрываю справа, Kestrel!", weight: FontWeight.Medium),
        Layout.Value("Shots per minute 215, 1 234 567", Theme.Small, weight: FontWeight.Medium));

    private static Node BuildTexts()
    {
        const string wrappedText = "Wrapped text takes <b>as many lines</b> as it needs. <color=#5FD9A4>Marks</color> colour it, "
            + "<i>unknown ones</i> are shown, and <b>unclosed ones too.";
        const string truncatedText = "One line that is much too long for its field ends with three dots, "
            + "wherever it is, <b>and shows marks</b>";
        return Layout.Column().Gap(14).Width(660).WithChildren(
            Layout.Value("Texts", Theme.Small, Theme.MutedText),
            Layout.Text(Frames.Text(wrappedText, alignment: -1).Wrapped()),
            Layout.Column(Layout.Name(truncatedText)).Pad(14, 9).WithSunkenBackground());
    }

    private static Node BuildImages()
    {
        byte[] border = [180, 200, 230, 255], centre = [40, 50, 70, 255];
        var picture = new Picture("frame", 3, 3,
            [.. border, .. border, .. border, .. border, .. centre, .. border, .. border, .. border, .. border]);
        var slice = new CircleSector { AngleDegrees = 60, Color = Theme.Premium, BorderColor = Theme.Text };
        return Layout.Row().Gap(30).WithChildren(
            new Node("Picture") { new Image { Picture = picture, BorderPixels = 1 } }.Size(120, 90),
            new Node("Half") { new Image { Picture = picture, Fill = 0.5f } }.Size(120, 90),
            new Node("Round") { new Image { Picture = picture, Fill = 0.7f, FillsRadially = true } }.Size(120, 90),
            new Node("Turned", rotation: new(0, 0, 20))
            {
                new Image { Color = Theme.Premium },
                new Icon { Shape = IconSet.Star },
            }.Size(90, 70),
            new Node("Slice", rotation: new(0, 0, -30)) { slice }.Size(90, 90));
    }

    private static Node BuildChoices()
    {
        var numberLabel = Frames.Number("15", Theme.Body);
        return Layout.Column().Gap(14).CrossAlign(-1).WithChildren(
            InputControls.Tabs(1, static _ => { }, CreatePhrase("Public", "Общий"), CreatePhrase("Private", "Личный"), CreatePhrase("Clan", "Клан")),
            Layout.Row().Gap(20).WithChildren(
                InputControls.SegmentedControl(0, static _ => { }, CreatePhrase("Man", "Мужской"), CreatePhrase("Woman", "Женский")).Width(300),
                InputControls.Switch(isOn: true, static _ => { }),
                InputControls.Switch(isOn: false, static _ => { })),
            Layout.Row().Gap(40).WithChildren(
                InputControls.Stepper(numberLabel, ChangeNumber),
                InputControls.Pager(5, static _ => { }, out _),
                InputControls.DropDown(out _,
                    CreatePhrase("Desert", "Пустыня"), CreatePhrase("Jungle", "Джунгли"), CreatePhrase("Arctic", "Арктика"))));

        void ChangeNumber(int change) =>
            numberLabel.Text = NumberFormatter.FormatGrouped(int.Parse(numberLabel.Text, CultureInfo.InvariantCulture) + change);
    }

    private static Node BuildMessage()
    {
        var messageText = CreatePhrase(
            "You need 14 gold to finish this upgrade now. You have 9.",
            "Чтобы закончить улучшение сейчас, нужно 14 золота. У вас есть 9.");
        var title = CreatePhrase("Not enough gold", "Не хватает золота");
        return Layout.Column(Layout.Space(30), Dialogs.Frame(IconSet.Gold, Theme.Gold, title,
            Dialogs.MessageText(messageText),
            Dialogs.AnswerButtons(
                Buttons.Answer(CreatePhrase("I'll wait", "Подожду"), static () => { }),
                Buttons.Primary(CreatePhrase("To the shop", "В магазин"), static () => { }, IconSet.Shop, Buttons.AnswerHeight))));
    }

    private static Node BuildGroup(string title, params ReadOnlySpan<Node> parts) =>
        Layout.Column(Layout.Value(title, Theme.Small, Theme.MutedText)).WithChildren(parts).Gap(14).CrossAlign(-1);

    public override IEnumerator<Wait> Play()
    {
        // Show some buttons as if the pointer were over them, and some as if they were pressed.
        foreach (var button in _buttons)
        {
            var appearance = button.Get<ButtonAppearance>()!;
            if (button.Name.StartsWith("Pointed", StringComparison.Ordinal)) appearance.ShowFixedState(hoverAmount: 1, pressAmount: 0);
            if (button.Name.StartsWith("Pressed", StringComparison.Ordinal)) appearance.ShowFixedState(hoverAmount: 1, pressAmount: 1);
        }
        yield return TakeScreenshot("all");
        FindComponent<PopUpMenuuUI>().ShowMenu();
        yield return TakeScreenshot("menu");
    }
}
