namespace Fenwaith.Content;

/// <summary>Controls for settings and selections: switches, tabs, drop-down lists and steppers.</summary>
public static class Choices
{
    private const int StepperHeight = 42;

    /// <param name="changed">Called with the new state.</param>
    public static Node Switch(bool isOn, Action<bool> changed)
    {
        var ground = new RoundBox { Radius = 17, BorderColor = Theme.Rim, LineBottom = Theme.RimBottom };
        var knob = new RoundBox { Radius = 13, ShadowBlur = 5 };
        var look = new SwitchLook { Background = ground, Knob = knob, IsOn = isOn, Changed = changed };
        var control = new Node("Switch") { look, ground, new Node("Knob", size: new(26, 26)) { knob } };
        return control.Clickable(look.Toggle, Frames.HoverBackground(17)).Size(64, 34);
    }

    /// <summary>
    /// A segmented control, with which the player selects one of a few short options. It is grey, so that it isn't mistaken for tabs or for
    /// a button.
    /// </summary>
    public static Node Choice(int chosen, Action<int> changed, params ReadOnlySpan<Phrase> names)
    {
        var choice = new SingleChoice { Changed = changed };
        var row = Kit.Row().Gap(2).Pad(4).Sunken().With(choice).Named("Choice");
        foreach (var name in names)
        {
            var words = Frames.Text(name, Theme.Small, weight: FontWeight.SemiBold);
            var mark = Mark();
            var part = Kit.Row(Kit.Text(words)).Align(0).Pad(16, 0).Height(36).Grow().And(mark)
                .Named(name.Name);
            row.Add(choice.AddOption(part, words, mark));
            mark.SetSiblingIndex(0);
        }
        choice.Show(chosen);
        return row;
    }

    /// <summary>The background of the selected option.</summary>
    internal static Node Mark() =>
        Frames.Stretched("Mark",
            new RoundBox { Radius = 7, Color = 0x3A475E, BorderColor = Theme.Rim, LineBottom = Theme.RimBottom });

    /// <summary>
    /// A drop-down list whose button shows the selected option. It opens upwards, because controls further down the page would be drawn
    /// over it.
    /// </summary>
    public static Node PopUp(out PopUpMenuuUI choice, params ReadOnlySpan<Phrase> names)
    {
        PopUpMenuuUI made = null!;
        var chosen = new Label();
        var button = Buttons.Secondary(names[0], () => made.OnClickPopUp(), label: chosen);
        var list = Kit.Column().Gap(2).Pad(6).With(Frames.Window()).Named("Menu");
        foreach (var name in names)
        {
            var row = Kit.Row(Kit.Text(name)).Pad(16, 0).Height(40).Named(name.Name);
            list.Add(row.Clickable(() => made.OnClickButton(name), Frames.HoverBackground()));
        }
        list.IsOn = false;
        choice = made = new() { Menu = list, ActualText = chosen };
        return button.And(list.Pin(0.5f, 0)).With(made).Named("PopUp");
    }

    /// <summary>A row of tabs. The selected tab is underlined.</summary>
    public static Node Tabs(int chosen, Action<int> changed, params ReadOnlySpan<Phrase> names)
    {
        var choice = new SingleChoice { Changed = changed };
        var tabs = Kit.Row().Gap(6).With(choice).Named("Tabs");
        foreach (var name in names)
        {
            var words = Frames.Text(name, weight: FontWeight.SemiBold);
            var line = new Node("Line", size: new(34, 4)) { new RoundBox { Radius = 2, Color = Theme.Action } }.Pin(0.5f, 0, 0, 3);
            var mark = Frames.Stretched("Mark", new RoundBox { Radius = 10, Color = Color.White.Fade(0.1f) })
                .And(line);
            var tab = Kit.Row(Kit.Text(words)).Align(0).Pad(20, 0).Height(50).And(mark).Named(name.Name);
            tabs.Add(choice.AddOption(tab, words, mark));
            mark.SetSiblingIndex(0);
        }
        choice.Show(chosen);
        return tabs;
    }

    /// <summary>A number between a minus button and a plus button.</summary>
    /// <param name="step">Called with 1 for plus, or -1 for minus.</param>
    public static Node Stepper(Label value, Action<int> step) => Kit.Row().Gap(4).Named("Stepper").And(
        BuildStepperButton("Less", IconSet.Minus, () => step(-1)),
        Kit.Text(value).Width(56),
        BuildStepperButton("More", IconSet.Plus, () => step(1)));

    private static Node BuildStepperButton(string name, VectorIcon sign, Action step)
    {
        var button = Buttons.Small(name, sign, step, StepperHeight);
        return button.With(new RepeatingButton { Button = button.Get<Button>()!, Step = step });
    }

    /// <summary>Buttons for the previous and the next item, and between them a dot for each item.</summary>
    /// <param name="most">The largest number of items that the pager can show.</param>
    /// <param name="turn">Called with 1 for the next item, or -1 for the previous one.</param>
    public static Node Pager(int most, Action<int> turn, out PagerView view)
    {
        var previous = Buttons.Small("Previous", IconSet.Left, () => turn(-1), Dialogs.HeaderHeight)
            .OnKey(Key.Left);
        var next = Buttons.Small("Next", IconSet.Right, () => turn(1), Dialogs.HeaderHeight).OnKey(Key.Right);
        Node[] marks = [.. Enumerable.Range(0, most).Select(static _ => BuildDot(13, Theme.Action).Pin(0.5f, 0.5f))];
        Node[] dots = [.. marks.Select(static mark => BuildDot(8, Color.White.Fade(0.4f)).And(mark))];
        view = new() { Previous = previous, Next = next, Dots = dots, Marks = marks };
        // Each arrow keeps its position while the other one is hidden.
        return Kit.Row().With(view).Named("Pager").And(
            Kit.Middle(Dialogs.HeaderHeight, previous),
            Kit.Row(dots).Gap(14).Pad(16, 0),
            Kit.Middle(Dialogs.HeaderHeight, next));
    }

    private static Node BuildDot(float size, Color color) =>
        new Node("Dot", size: new(size)) { new RoundBox { Radius = size / 2, Color = color } }.Size(size, size);
}
