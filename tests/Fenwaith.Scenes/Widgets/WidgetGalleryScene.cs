using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Every widget in every state, on one page.</summary>
public sealed class WidgetGalleryScene : VisualScene
{
    private static readonly string[] _states = ["Normal", "Pointed", "Pressed", "Off"];
    private readonly List<Node> _buttons = [];

    public override Node Build() => new("Gallery")
    {
        new Node("Screen")
        {
            new ScreenLayer(),
            new Node("Backdrop", size: new(1600, 900)) { new Plate { Radius = 0, Color = 0x2B3650, Bottom = (Color)0x161D2C } },
            ButtonsAndBars(), SignsAndType(), Colors(), TextBoxes(),
        },
    };

    private Node ButtonsAndBars()
    {
        var part = new Node("Buttons", at: new(-780, 420, 0)) { Title("Buttons", 0, 0) };
        for (var i = 0; i < _states.Length; i++)
        {
            foreach (var isMain in new[] { true, false })
            {
                var at = new Vector3(85 + i * 182, isMain ? -52 : -122, 0);
                var button = isMain ? Buttons.Main(_states[i], at, static () => { }, new(170, 55)) : Buttons.Quiet(_states[i], at, static () => { }, new(170, 55), Signs.Shop);
                button.Get<Button>()!.IsEnabled = i != 3;
                button.Name = $"{_states[i]}{(isMain ? "Main" : "Quiet")}";
                part.Add(button);
                _buttons.Add(button);
            }
        }
        part.Add(Title("Bars, plates, keys", 0, -190));
        part.Add(Frames.Bar(new(352, 18), 0.7f, Theme.Good, new(176, -230, 0), 0.8f, Theme.Bad));
        part.Add(Frames.Bar(new(352, 10), 0.52f, Theme.Text, new(176, -258, 0), 0.6f, Theme.Good));
        part.Add(Frames.Bar(new(352, 8), 0.62f, Theme.Action, new(176, -282, 0)));
        for (var i = 0; i < 4; i++) part.Add(Frames.Tier(i * 3 + 1, new(395 + i * 48, -232, 0)));
        part.Add(Frames.Key("F", new(390, -270, 0)));
        part.Add(Frames.Key("LMB", new(440, -270, 0)));
        part.Add(Frames.Key("Shift", new(505, -270, 0)));
        part.Add(Frames.RingButton("Rocket", 35, Signs.Rocket, Theme.Good, "R", new(610, -246, 0), out _));
        part.Add(Frames.RingButton("Shell", 35, Signs.Shell, Theme.Action, "L", new(690, -246, 0), out var ready));
        ready.To = 0.6f;
        return part;
    }

    private static Node SignsAndType()
    {
        var part = new Node("Signs", at: new(-780, 90, 0)) { Title("Signs", 0, 0) };
        var place = 0;
        foreach (var (name, sketch) in Signs.All)
        {
            var color = name switch { "Coin" => Theme.Coin, "Gold" => Theme.Gold, _ => Theme.Text };
            part.Add(Frames.Sign(sketch, 38, new(20 + place % 12 * 62, -48 - place / 12 * 58, 0), color));
            place++;
        }
        part.Add(Title("Type", 0, -220));
        (int Size, FontWeight Weight, string Text)[] lines =
        [
            (Theme.Big, FontWeight.Bold, "Battle Бой"), (Theme.Head, FontWeight.Bold, "Не хватает золота"), (Theme.Title, FontWeight.SemiBold, "SETH CANNON"),
            (Theme.Body, FontWeight.Medium, "Прикрываю справа, Kestrel!"), (Theme.Small, FontWeight.Medium, "Shots per minute 215, 1 234 567"),
        ];
        var y = -268f;
        foreach (var (size, weight, text) in lines)
        {
            part.Add(At(0, y, 700, Frames.Text(text, size, side: -1, weight: weight)));
            y -= size * 0.6f + 24;
        }
        return part;
    }

    private static Node Colors()
    {
        var part = new Node("Colors", at: new(-300, -180, 0));
        (string Name, Color Color)[] colors = [("Action", Theme.Action), ("Good", Theme.Good), ("Bad", Theme.Bad), ("Friend", Theme.Friend), ("Enemy", Theme.Enemy), ("Gold", Theme.Gold), ("Coin", Theme.Coin), ("Premium", Theme.Premium)];
        for (var i = 0; i < colors.Length; i++)
        {
            part.Add(new Node("Color", at: new(i % 2 * 140, i / 2 * -55, 0), size: new(40, 40)) { new Plate { Color = colors[i].Color, Radius = 10 } });
            part.Add(At(i % 2 * 140 + 32, i / 2 * -55, 100, Frames.Text(colors[i].Name, Theme.Small, side: -1)));
        }
        return part;
    }

    private static Node TextBoxes()
    {
        var picture = new Picture("frame", 3, 3, [.. Enumerable.Range(0, 9).SelectMany(static i => i == 4 ? new byte[] { 40, 50, 70, 255 } : [180, 200, 230, 255])]);
        return new Node("Text", at: new(420, 0, 0))
        {
            new Node("Wrapped", at: new(0, 330, 0), size: new(620, 170))
            {
                Frames.Panel(),
                new Node("Inside", size: new(580, 130)) { Frames.Text("Wrapped text takes <b>as many lines</b> as it needs. <color=#5FD9A4>Marks</color> colour it, <i>unknown ones</i> are shown, and <b>unclosed ones too.", Theme.Body, side: -1).Wrapped() },
            },
            new Node("Cut", at: new(0, 205, 0), size: new(620, 50)) { Frames.Well(), new Node("Inside", size: new(590, 40)) { Cut("One line that is much too long for its field ends with three dots, wherever it is") } },
            new Node("Left", at: new(-155, 140, 0), size: new(300, 44)) { Frames.Well(), Frames.Text("left", side: -1) },
            new Node("Right", at: new(155, 140, 0), size: new(300, 44)) { Frames.Well(), Frames.Text("right", side: 1) },
            new Node("Picture", at: new(-250, 40, 0), size: new(120, 90)) { new Image { Picture = picture, Edge = 1 } },
            new Node("Half", at: new(-110, 40, 0), size: new(120, 90)) { new Image { Picture = picture, Fill = 0.5f } },
            new Node("Round", at: new(30, 40, 0), size: new(120, 90)) { new Image { Picture = picture, Fill = 0.7f, FillsRound = true } },
            new Node("Turned", at: new(170, 40, 0), turn: new(0, 0, 20), size: new(90, 70)) { new Image { Color = Theme.Premium }, new Sign { Sketch = Signs.Bolt } },
            Message(),
        };
    }

    private static Node Message() => new("Message", at: new(0, -220, 0), size: new(650, 330))
    {
        Frames.Window(),
        new Node("Head", at: new(0, 165, 0), size: new(84, 84)) { new Plate { Radius = 42, Color = 0x121824 }, new Arc { Width = 2.5f, Color = Theme.Gold }, new Node("Sign", size: new(44, 44)) { new Sign { Sketch = Signs.Gold, Color = Theme.Gold } } },
        At(-300, 78, 600, Frames.Text("Не хватает золота", Theme.Head, weight: FontWeight.Bold)),
        At(-300, 24, 600, Frames.Text("Чтобы закончить улучшение сейчас, нужно 14 золота.", Theme.Body, Theme.Soft)),
        At(-300, -8, 600, Frames.Text("У вас есть 9.", Theme.Body, Theme.Soft)),
        Buttons.Quiet("Подожду", new(-157, -104, 0), static () => { }, new(275, 65)),
        Buttons.Main("В магазин", new(157, -104, 0), static () => { }, new(275, 65), Signs.Shop),
    };

    private static Label Cut(string text)
    {
        var label = Frames.Text(text, side: -1);
        label.Fit = TextFit.Cut;
        return label;
    }

    private static Node Title(string text, float x, float y) => At(x, y, 700, Frames.Text(text, Theme.Small, Theme.Soft, side: -1, weight: FontWeight.SemiBold));

    /// <summary>Text whose field begins at a place.</summary>
    private static Node At(float x, float y, float width, Label label) => new("Text", at: new(x + width / 2, y, 0), size: new(width, 40)) { label };

    public override IEnumerator<Wait> Play()
    {
        // The states are shown as they come about: by a pointer that rests on them.
        foreach (var button in _buttons)
        {
            var state = button.Get<ButtonLook>()!;
            if (button.Name.StartsWith("Pointed", StringComparison.Ordinal)) state.ShowAs(pointed: 1, pressed: 0);
            if (button.Name.StartsWith("Pressed", StringComparison.Ordinal)) state.ShowAs(pointed: 1, pressed: 1);
        }
        yield return Photograph("all");
    }
}
