namespace Fenwaith.Content;

/// <summary>Controls for settings and selections: switches, tabs, drop-down lists and steppers.</summary>
public static class InputControls
{
    private const int StepperHeight = 42, SegmentHeight = 36, TabHeight = 50, DropDownRowHeight = 40;

    public static Node BuildSwitch(bool isOn, Action<bool> onChanged) => CreateSwitch(isOn, onChanged).Node;

    public static ToggleSwitch CreateSwitch(bool isOn, Action<bool> onChanged)
    {
        const float width = 64, height = 34, knobSize = 26;
        var background = new RoundedPanel { Radius = height / 2, BorderColor = Theme.BorderColor, BorderBottomColor = Theme.BorderBottom };
        var knob = new RoundedPanel { Radius = knobSize / 2, ShadowBlur = 5 };
        var toggleSwitch = new ToggleSwitch { Background = background, Knob = knob, IsOn = isOn, Changed = onChanged };
        var control = new Node("Switch") { background, new Node("Knob", size: new(knobSize, knobSize)) { knob } }.Size(width, height);
        return toggleSwitch.PlaceOn(control.MakeClickable(toggleSwitch.Toggle, Frames.CreateHoverBackground(height / 2)));
    }

    /// <summary>A segmented control for a few short options. It is grey, unlike tabs.</summary>
    public static Node BuildSegmentedControl(int selectedIndex, Action<int> onChanged, params ReadOnlySpan<Phrase> options)
    {
        var selection = new SingleChoice { Changed = onChanged };
        var row = Layout.Row().Gap(2).Pad(4).WithSunkenBackground().With(selection).Named("Choice");
        foreach (var option in options)
        {
            var label = Labels.CreateLabel(option, Theme.SmallFontSize, weight: FontWeight.SemiBold);
            var selectionMark = BuildSelectedBackground();
            var segment = Layout.Row(Layout.Text(label)).Align(Alignment.Centre).Pad(16, 0).Height(SegmentHeight).Grow().Named(option.Name);
            AddOption(row, selection, segment, label, selectionMark);
        }
        selection.Show(selectedIndex);
        return row;
    }

    internal static Node BuildSelectedBackground() =>
        Layout.CreateStretchedNode("Mark",
            new RoundedPanel { Radius = 7, Color = 0x3A475E, BorderColor = Theme.BorderColor, BorderBottomColor = Theme.BorderBottom });

    /// <summary>A drop-down list. It opens upwards, because later controls would cover it.</summary>
    public static Node BuildDropDown(params ReadOnlySpan<Phrase> options)
    {
        var list = new DropDownList
        {
            Menu = Layout.Column().Gap(2).Pad(6).With(Frames.CreateWindowBackground()).Pin(PinPoint.Bottom).Named("Menu"),
            ActualText = new(),
        };
        foreach (var option in options)
        {
            var row = Layout.Row(Layout.Text(option)).Pad(16, 0).Height(DropDownRowHeight).Named(option.Name);
            list.Menu.Add(row.MakeClickable(() => list.OnClickButton(option), Frames.CreateHoverBackground()));
        }
        list.Menu.IsOn = false;
        return Buttons.BuildSecondaryButton(options[0], list.OnClickPopUp, label: list.ActualText).WithChildren(list.Menu).With(list)
            .Named("PopUp");
    }

    public static Node BuildTabs(int selectedIndex, Action<int> onChanged, params ReadOnlySpan<Phrase> options)
    {
        var selection = new SingleChoice { Changed = onChanged };
        var tabs = Layout.Row().Gap(6).With(selection).Named("Tabs");
        foreach (var option in options)
        {
            var label = Labels.CreateLabel(option, weight: FontWeight.SemiBold);
            var underline = new Node("Line", size: new(34, 4)) { new RoundedPanel { Radius = 2, Color = Theme.PrimaryColor } }
                .Pin(PinPoint.Bottom, insetY: 3);
            var selectionMark = Layout.CreateStretchedNode("Mark", new RoundedPanel { Radius = 10, Color = Color.White.Fade(0.1f) })
                .WithChildren(underline);
            var tab = Layout.Row(Layout.Text(label)).Align(Alignment.Centre).Pad(20, 0).Height(TabHeight).Named(option.Name);
            AddOption(tabs, selection, tab, label, selectionMark);
        }
        selection.Show(selectedIndex);
        return tabs;
    }

    private static void AddOption(Node row, SingleChoice selection, Node option, Label label, Node selectionMark)
    {
        row.Add(selection.AddOption(option.WithChildren(selectionMark), label, selectionMark));
        selectionMark.MoveToBack(); // behind the text
    }

    /// <summary>A number between a minus button and a plus button.</summary>
    /// <param name="changeValue">Called with 1 for plus, or -1 for minus.</param>
    public static Node BuildStepper(Label value, Action<int> changeValue) => Layout.Row().Gap(4).Named("Stepper").WithChildren(
        BuildStepperButton("Less", IconSet.Minus, () => changeValue(-1)),
        Layout.Text(value).Width(56),
        BuildStepperButton("More", IconSet.Plus, () => changeValue(1)));

    /// <summary>A button that also changes the value repeatedly while it is held down.</summary>
    private static Node BuildStepperButton(string nodeName, VectorIcon icon, Action changeValue)
    {
        var button = Buttons.BuildIconButton(nodeName, icon, changeValue, StepperHeight);
        return button.With(new RepeatingButton { Button = button.Get<Button>()!, RepeatedAction = changeValue });
    }
}
