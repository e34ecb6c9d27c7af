using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows every widget in every state on one page.</summary>
public sealed class WidgetGalleryScene : VisualScene
{
    private static readonly Phrase[] _states =
    [
        State("Normal", "Обычная"),
        State("Pointed", "Под курсором"),
        State("Pressed", "Нажата"),
        State("Off", "Выключена"),
    ];

    private readonly List<Node> _buttons = [];

    private static Phrase State(string english, string russian) => new(english, russian, english);

    public override Node Build() => new("Gallery")
    {
        new Node("Screen")
        {
            new ScreenLayer(),
            Frames.Background(),
            Kit.Row().Gap(60).CrossAlign(-1).Pin(0.5f, 1, 0, Theme.ScreenMargin).And(
                Kit.Column(Pressable(), Bars(), Drawn(), Letters()).Gap(16).CrossAlign(-1),
                Kit.Column(Texts(), Pictures(), Chosen(), Message()).Gap(26)),
        },
    };

    private Node Pressable()
    {
        var (main, quiet) = (Kit.Row().Gap(12), Kit.Row().Gap(12));
        foreach (var state in _states)
        {
            _buttons.Add(Buttons.Main(state, static () => { }, height: Buttons.SecondaryHeight).Named($"{state.Name}Main"));
            main.Add(_buttons[^1]);
            _buttons.Add(Buttons.Secondary(state, static () => { }, IconSet.Shop).Named($"{state.Name}Quiet"));
            quiet.Add(_buttons[^1]);
        }
        foreach (var off in _buttons.TakeLast(2)) off.Get<Button>()!.IsEnabled = false;
        return Group("Buttons", main, quiet,
            Kit.Row(Parts.Chip(Words.Victory, Theme.Good, IconSet.Check), Parts.Waiting()).Gap(30));
    }

    private static Node Bars()
    {
        var round = new Node("Round").Size(180, 70);
        round.Add(Frames.RingButton("Rocket", 31, IconSet.Rocket, Theme.Good, "R", out _).Pin(0, 0.5f, 10));
        round.Add(Frames.RingButton("Shell", 31, IconSet.Shell, Theme.Action, "LMB", out var ready).Pin(1, 0.5f, 10));
        ready.To = 0.6f;
        return Group("Bars, plates, keys", Kit.Row().Gap(30).And(
            Kit.Column().Gap(14).Width(352).And(
                Parts.Bar(new() { Fill = 0.7f }, Theme.Good, 18),
                Parts.Bar(new() { Fill = 0.5f }, Theme.Action, 8, behind: new() { Fill = 0.6f })),
            Kit.Column().Gap(14).CrossAlign(-1).And(
                Kit.Row(Parts.Tier(1), Parts.Tier(4), Parts.Tier(7), Parts.Tier(10)),
                Kit.Row(Parts.Key("F"), Parts.Key("LMB"), Parts.Key("Shift")),
                Insignias.Stars(out _)),
            round));
    }

    private static Node Drawn()
    {
        var (signs, row) = (Group("Signs"), Kit.Row());
        foreach (var (name, sketch) in IconSet.All)
        {
            if (row.ChildCount % 16 == 0) signs.Add(row = Kit.Row().Gap(14));
            row.Add(Parts.Icon(sketch, 34, name switch { "Coin" => Theme.Coin, "Gold" => Theme.Gold, _ => Theme.Text }));
        }
        return signs;
    }

    private static Node Letters() => Group("Type",
        Kit.Value("Battle Бой", Theme.Big, weight: FontWeight.Bold),
        Kit.Value("SETH CANNON", Theme.Title),
        Kit.Value("Прикрываю справа, Kestrel!", weight: FontWeight.Medium),
        Kit.Value("Shots per minute 215, 1 234 567", Theme.Small, weight: FontWeight.Medium));

    private static Node Texts()
    {
        const string wrapped = "Wrapped text takes <b>as many lines</b> as it needs. <color=#5FD9A4>Marks</color> colour it, "
            + "<i>unknown ones</i> are shown, and <b>unclosed ones too.";
        const string cut = "One line that is much too long for its field ends with three dots, "
            + "wherever it is, <b>and shows marks</b>";
        return Kit.Column().Gap(14).Width(660).And(
            Kit.Value("Texts", Theme.Small, Theme.Soft),
            Kit.Text(Frames.Text(wrapped, side: -1).Wrapped()),
            Kit.Column(Kit.Name(cut)).Pad(14, 9).Sunken());
    }

    private static Node Pictures()
    {
        byte[] rim = [180, 200, 230, 255], middle = [40, 50, 70, 255];
        var picture = new Picture("frame", 3, 3,
            [.. rim, .. rim, .. rim, .. rim, .. middle, .. rim, .. rim, .. rim, .. rim]);
        var slice = new Slice { AngleDegrees = 60, Color = Theme.Premium, BorderColor = Theme.Text };
        return Kit.Row().Gap(30).And(
            new Node("Picture") { new Image { Picture = picture, BorderPixels = 1 } }.Size(120, 90),
            new Node("Half") { new Image { Picture = picture, Fill = 0.5f } }.Size(120, 90),
            new Node("Round") { new Image { Picture = picture, Fill = 0.7f, FillsRadially = true } }.Size(120, 90),
            new Node("Turned", turn: new(0, 0, 20))
            {
                new Image { Color = Theme.Premium },
                new Icon { Shape = IconSet.Star },
            }.Size(90, 70),
            new Node("Slice", turn: new(0, 0, -30)) { slice }.Size(90, 90));
    }

    private static Node Chosen()
    {
        var number = Frames.Number("15", Theme.Body);
        return Kit.Column().Gap(14).CrossAlign(-1).And(
            Choices.Tabs(1, static _ => { }, State("Public", "Общий"), State("Private", "Личный"), State("Clan", "Клан")),
            Kit.Row().Gap(20).And(
                Choices.Choice(0, static _ => { }, State("Man", "Мужской"), State("Woman", "Женский")).Width(300),
                Choices.Switch(isOn: true, static _ => { }),
                Choices.Switch(isOn: false, static _ => { })),
            Kit.Row().Gap(40).And(
                Choices.Stepper(number, Count),
                Choices.Pager(5, static _ => { }, out _),
                Choices.PopUp(out _,
                    State("Desert", "Пустыня"), State("Jungle", "Джунгли"), State("Arctic", "Арктика"))));

        void Count(int step) =>
            number.Text = NumberFormatter.FormatGrouped(int.Parse(number.Text, CultureInfo.InvariantCulture) + step);
    }

    private static Node Message()
    {
        var says = State(
            "You need 14 gold to finish this upgrade now. You have 9.",
            "Чтобы закончить улучшение сейчас, нужно 14 золота. У вас есть 9.");
        var title = State("Not enough gold", "Не хватает золота");
        return Kit.Column(Kit.Space(30), Dialogs.Frame(IconSet.Gold, Theme.Gold, title,
            Dialogs.MessageText(says),
            Dialogs.Answers(
                Buttons.Answer(State("I'll wait", "Подожду"), static () => { }),
                Buttons.Main(State("To the shop", "В магазин"), static () => { }, IconSet.Shop, Buttons.AnswerHeight))));
    }

    private static Node Group(string title, params ReadOnlySpan<Node> parts) =>
        Kit.Column(Kit.Value(title, Theme.Small, Theme.Soft)).And(parts).Gap(14).CrossAlign(-1);

    public override IEnumerator<Wait> Play()
    {
        // Show the buttons as if the pointer were over them, or pressing them.
        foreach (var button in _buttons)
        {
            var state = button.Get<ButtonLook>()!;
            if (button.Name.StartsWith("Pointed", StringComparison.Ordinal)) state.ShowAs(pointed: 1, pressed: 0);
            if (button.Name.StartsWith("Pressed", StringComparison.Ordinal)) state.ShowAs(pointed: 1, pressed: 1);
        }
        yield return Photograph("all");
        Find<PopUpMenuuUI>().ShowMenu();
        yield return Photograph("menu");
    }
}
