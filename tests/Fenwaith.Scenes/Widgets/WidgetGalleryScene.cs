/*
 * Composes one page from static builder methods, one for each group of widgets, in two columns,
 * and photographs it. Most handlers are empty, since the page is there to be looked at. The
 * exception to the static parts is _buttons: BuildButtons fills it while Build runs, and Play then
 * goes through it and picks buttons by the start of their names to freeze them in a pointed or
 * pressed look. Build must therefore come before Play, and the state names must agree in both.
 */
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows every widget in every state on one page.</summary>
public sealed class WidgetGalleryScene : VisualScene
{
    /// <summary>
    /// The order and the names both matter. Play looks for names that start with "Pointed" and
    /// "Pressed", and BuildButtons disables the buttons of the last entry, so "Off" has to stay at
    /// the end.
    /// </summary>
    private static readonly Phrase[] _stateNames =
    [
        CreatePhrase("Normal", "Обычная"),
        CreatePhrase("Pointed", "Под курсором"),
        CreatePhrase("Pressed", "Нажата"),
        CreatePhrase("Off", "Выключена"),
    ];

    /// <summary>
    /// Holds two buttons for each state, main before quiet, so eight in the order of _stateNames.
    /// </summary>
    private readonly List<Node> _buttons = [];

    /// <summary>
    /// The English text also serves as the third argument, so only the Russian one has to be given.
    /// </summary>
    private static Phrase CreatePhrase(string english, string russian) => new(english, russian, english);

    public override Node Build() => new("Gallery")
    {
        new Node("Screen")
        {
            new ScreenLayer(),
            Backdrops.BuildBackground(),
            Layout.Row().Gap(60).CrossAlign(Alignment.Start).Pin(PinPoint.Top, insetY: Theme.ScreenMargin).WithChildren(
                Layout.Column(BuildButtons(), BuildBars(), BuildIcons(), BuildFonts()).Gap(16).CrossAlign(Alignment.Start),
                Layout.Column(BuildTexts(), BuildImages(), BuildChoices(), BuildMessage()).Gap(26)),
        },
    };

    private Node BuildButtons()
    {
        var (mainRow, secondaryRow) = (Layout.Row().Gap(12), Layout.Row().Gap(12));
        foreach (var state in _stateNames)
        {
            _buttons.Add(Buttons.BuildPrimaryButton(state, static () => { }, height: Buttons.SecondaryButtonHeight)
                .Named($"{state.Name}Main"));
            // [^1] is the button added just before, so each one is in the list for Play and in its
            // row on the page.
            mainRow.Add(_buttons[^1]);
            _buttons.Add(Buttons.BuildSecondaryButton(state, static () => { }, IconSet.Shop).Named($"{state.Name}Quiet"));
            secondaryRow.Add(_buttons[^1]);
        }
        // The last two of the eight buttons are "OffMain" and "OffQuiet", the pair made in the
        // final pass of the loop.
        foreach (var disabledButton in _buttons.TakeLast(2)) disabledButton.Get<Button>()!.IsEnabled = false;
        return BuildGroup("Buttons", mainRow, secondaryRow,
            Layout.Row(Badges.BuildChip(UiText.Victory, Theme.SuccessColor, IconSet.Check), ProgressBars.BuildLoadingIndicator())
                .Gap(30));
    }

    private static Node BuildBars()
    {
        var roundButtons = new Node("Round").Size(180, 70);
        roundButtons.Add(RoundButtons.Build("Rocket", 31, IconSet.Rocket, Theme.SuccessColor, "R").Pin(PinPoint.Left, insetX: 10));
        var shellButton = RoundButtons.Build("Shell", 31, IconSet.Shell, Theme.PrimaryColor, "LMB").Pin(PinPoint.Right, insetX: 10);
        // Leaves the ring incomplete, at 0.6, so that a partly filled ring can be seen beside the
        // rocket button, whose ring is not changed.
        shellButton.GetRing().EndFraction = 0.6f;
        roundButtons.Add(shellButton);
        // The upper bar shows a single value. The lower one also gets a bar for the next value, so
        // the step from 0.5 to 0.6 stands out.
        return BuildGroup("Bars, plates, keys", Layout.Row().Gap(30).WithChildren(
            Layout.Column().Gap(14).Width(352).WithChildren(
                ProgressBars.BuildProgressBar(new() { FillFraction = 0.7f }, Theme.SuccessColor, 18),
                ProgressBars.BuildProgressBar(new() { FillFraction = 0.5f }, Theme.PrimaryColor, 8,
                    nextValueBar: new() { FillFraction = 0.6f })),
            Layout.Column().Gap(14).CrossAlign(Alignment.Start).WithChildren(
                Layout.Row(VehicleViews.BuildTier(1), VehicleViews.BuildTier(4), VehicleViews.BuildTier(7), VehicleViews.BuildTier(10)),
                Layout.Row(Badges.BuildKeyCap("F"), Badges.BuildKeyCap("LMB"), Badges.BuildKeyCap("Shift")),
                StarRow.Create().Node),
            roundButtons));
    }

    private static Node BuildIcons()
    {
        // This first row is never added to the page. It has no children, so the test in the loop
        // succeeds for the first icon and puts a real row in its place.
        var (iconGroup, row) = (BuildGroup("Signs"), Layout.Row());
        foreach (var (name, shape) in IconSet.All)
        {
            // Starts a new row whenever the current one is full: with 16 icons in it, 16 % 16 is
            // 0, so the 17th icon opens the second row. The assignment inside Add makes the same
            // row the target of the next line.
            if (row.ChildCount % 16 == 0) iconGroup.Add(row = Layout.Row().Gap(14));
            row.Add(Icons.BuildIcon(shape, 34, name switch { "Coin" => Theme.Coin, "Gold" => Theme.Gold, _ => Theme.TextColor }));
        }
        return iconGroup;
    }

    private static Node BuildFonts() => BuildGroup("Type",
        Layout.BuildValue("Battle Бой", Theme.BigFontSize, weight: FontWeight.Bold),
        Layout.BuildValue("SETH CANNON", Theme.TitleFontSize),
        Layout.BuildValue("Прикрываю справа, Kestrel!", weight: FontWeight.Medium),
        Layout.BuildValue("Shots per minute 215, 1 234 567", Theme.SmallFontSize, weight: FontWeight.Medium));

    private static Node BuildTexts()
    {
        // Covers four cases in one text: a closed mark, a colour, <i> as a mark the label does not
        // know, and a <b> left open on purpose. Closing it would remove the last case.
        const string wrappedText = "Wrapped text takes <b>as many lines</b> as it needs. <color=#5FD9A4>Marks</color> colour it, "
            + "<i>unknown ones</i> are shown, and <b>unclosed ones too.";
        // The marks stand at the very end, so shortening has to cope with a text whose marks may
        // be cut off.
        const string truncatedText = "One line that is much too long for its field ends with three dots, "
            + "wherever it is, <b>and shows marks</b>";
        return Layout.Column().Gap(14).Width(660).WithChildren(
            Layout.BuildValue("Texts", Theme.SmallFontSize, Theme.MutedText),
            Layout.Text(Labels.CreateLabel(wrappedText, alignment: Alignment.Start).WithWrapping()),
            Layout.Column(Layout.BuildName(truncatedText)).Pad(14, 9).WithSunkenBackground());
    }

    private static Node BuildImages()
    {
        // Four bytes make one pixel. Nine pixels form a 3 by 3 picture in which only the fifth,
        // the middle one, has the centre colour; the order of the list below decides this.
        byte[] border = [180, 200, 230, 255], centre = [40, 50, 70, 255];
        var frameImage = new Picture("frame", 3, 3,
            [.. border, .. border, .. border, .. border, .. centre, .. border, .. border, .. border, .. border]);
        var circleSector = new CircleSector { AngleDegrees = 60, Color = Theme.Premium, BorderColor = Theme.TextColor };
        // The first image sets BorderPixels to 1, matching the picture's one-pixel edge, so the
        // edge can keep its width when the picture is stretched to 120 by 90. The next two show
        // the same picture partly filled, straight and radially.
        return Layout.Row().Gap(30).WithChildren(
            new Node("Picture") { new Image { Picture = frameImage, BorderPixels = 1 } }.Size(120, 90),
            new Node("Half") { new Image { Picture = frameImage, FillFraction = 0.5f } }.Size(120, 90),
            new Node("Round") { new Image { Picture = frameImage, FillFraction = 0.7f, FillsRadially = true } }.Size(120, 90),
            new Node("Turned", rotation: new(0, 0, 20))
            {
                new Image { Color = Theme.Premium },
                new Icon { Shape = IconSet.Star },
            }.Size(90, 70),
            new Node("Slice", rotation: new(0, 0, -30)) { circleSector }.Size(90, 90));
    }

    private static Node BuildChoices()
    {
        // The label is also the stepper's only store: AddToNumber reads the number back from its
        // text, adds the amount and writes the sum. The text must therefore start as a whole
        // number; an empty one would make int.Parse throw.
        var numberLabel = Labels.CreateNumberLabel("15", Theme.BodyFontSize);
        return Layout.Column().Gap(14).CrossAlign(Alignment.Start).WithChildren(
            InputControls.BuildTabs(1, static _ => { }, CreatePhrase("Public", "Общий"), CreatePhrase("Private", "Личный"),
                CreatePhrase("Clan", "Клан")),
            Layout.Row().Gap(20).WithChildren(
                InputControls.BuildSegmentedControl(0, static _ => { }, CreatePhrase("Man", "Мужской"), CreatePhrase("Woman", "Женский"))
                    .Width(300),
                InputControls.BuildSwitch(isOn: true, static _ => { }),
                InputControls.BuildSwitch(isOn: false, static _ => { })),
            Layout.Row().Gap(40).WithChildren(
                InputControls.BuildStepper(numberLabel, AddToNumber),
                Pagers.Build(Pagers.Create(5), static _ => { }),
                InputControls.BuildDropDown(
                    CreatePhrase("Desert", "Пустыня"), CreatePhrase("Jungle", "Джунгли"), CreatePhrase("Arctic", "Арктика"))));

        void AddToNumber(int amount) =>
            numberLabel.Text = NumberFormatter.FormatGrouped(int.Parse(numberLabel.Text, CultureInfo.InvariantCulture) + amount);
    }

    private static Node BuildMessage()
    {
        var messageText = CreatePhrase(
            "You need 14 gold to finish this upgrade now. You have 9.",
            "Чтобы закончить улучшение сейчас, нужно 14 золота. У вас есть 9.");
        var title = CreatePhrase("Not enough gold", "Не хватает золота");
        return Layout.Column(Layout.Space(30), Dialogs.BuildFrame(IconSet.Gold, Theme.Gold, title,
            Dialogs.BuildMessageText(messageText),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(CreatePhrase("I'll wait", "Подожду"), static () => { }),
                Buttons.BuildPrimaryButton(CreatePhrase("To the shop", "В магазин"), static () => { }, IconSet.Shop,
                    Buttons.AnswerButtonHeight))));
    }

    /// <summary>
    /// The heading becomes the first child and the widgets follow in the given order. Without
    /// widgets the group has just its heading, which BuildIcons uses to add its rows later.
    /// </summary>
    private static Node BuildGroup(string title, params ReadOnlySpan<Node> widgets) =>
        Layout.Column(Layout.BuildValue(title, Theme.SmallFontSize, Theme.MutedText)).WithChildren(widgets).Gap(14)
            .CrossAlign(Alignment.Start);

    public override IEnumerator<Wait> Play()
    {
        // Show some buttons as if the pointer were over them, and some as if they were pressed.
        foreach (var button in _buttons)
        {
            var appearance = button.Get<ButtonAppearance>()!;
            // Matches both "PointedMain" and "PointedQuiet". The pressed look below also has full
            // hover, because a button is pressed with the pointer over it.
            if (button.Name.StartsWith("Pointed", StringComparison.Ordinal)) appearance.ShowFixedState(hoverAmount: 1, pressAmount: 0);
            if (button.Name.StartsWith("Pressed", StringComparison.Ordinal)) appearance.ShowFixedState(hoverAmount: 1, pressAmount: 1);
        }
        yield return TakeScreenshot("all");
        // Opened only after the first picture, where the menu would cover part of the page.
        FindComponent<PopUpMenuuUI>().ShowMenu();
        yield return TakeScreenshot("menu");
    }
}
