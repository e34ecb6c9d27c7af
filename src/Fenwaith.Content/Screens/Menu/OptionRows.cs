namespace Fenwaith.Content;

/// <summary>The rows with the options, for the main menu and for the pause window of a battle.</summary>
public static class OptionRows
{
    private const float ButtonHeight = 42;

    public static Node Build(OptionsList options)
    {
        var rows = Layout.Column().Gap(6).Named("Rows").WithChildren(
            BuildHeading(UiText.Controls),
            BuildRow(UiText.CameraSpeed, BuildSpeedStepper(options)),
            BuildSwitchRow(options, SwitchOption.InvertedCamera),
            BuildSwitchRow(options, SwitchOption.AimAssist));
        if (SystemUtils.IsMobilePlatform)
        {
            var editIndicator = ArrangeControlsWindow.CreateEditIndicator();
            options.RegisterRefresh(editIndicator.Refresh);
            rows.WithChildren(
                BuildSwitchRow(options, SwitchOption.AnalogJoystick),
                BuildRow(UiText.ScreenButtons,
                    Layout.Row(editIndicator.Node, BuildButton(UiText.ArrangeButtons, InGameControlsEditor.Open)).Gap(12)));
        }
        if (ExternalServices.IsAvailable(ExternalServices.MotionController))
            rows.Add(BuildRow(UiText.MotionController, BuildButton(UiText.SetUp, ControllerKeyEditor.Open)));
        return rows.WithChildren(
            Layout.Space(14),
            BuildHeading(UiText.GraphicsAndSound),
            BuildSwitchRow(options, SwitchOption.HighQuality),
            BuildSwitchRow(options, UiText.Sound, static () => SoundSetting.IsOn, options.SwitchSound),
            BuildSwitchRow(options, SwitchOption.Music),
            BuildSwitchRow(options, SwitchOption.VoiceMessages),
            Layout.Text(UiText.Voice).Height(34),
            AnnouncerVoices.BuildSelector(options));
    }

    /// <param name="onClicked">Called for each click. A double-click shows the frame rate.</param>
    public static Node BuildVersion(Action onClicked) =>
        Layout.Text(UiText.Version.Format(AppConstant.VersionCode), Theme.SmallFontSize, Theme.FaintText)
            .With(new Button { Clicked = onClicked }).Named("Version");

    public static Node BuildCreditsButton() =>
        Buttons.BuildSecondaryButton(UiText.Credits, GameWindow.Credits.Show, height: Buttons.RowButtonHeight);

    private static Node BuildButton(Phrase text, Action onClicked) => Buttons.BuildSecondaryButton(text, onClicked, height: ButtonHeight);
    private static Node BuildHeading(Phrase name) => Layout.Text(name, Theme.SmallFontSize, Theme.FaintText, FontWeight.SemiBold);

    public static Node BuildRow(Phrase name, Node control) =>
        Layout.Row(Layout.Text(name), Layout.Space(), control).Height(44).Named(name.Name);

    private static Node BuildSpeedStepper(OptionsList options)
    {
        var valueLabel = Labels.CreateLabel("", Theme.BodyFontSize, weight: FontWeight.SemiBold);
        options.RegisterRefresh(() => valueLabel.Text = OptionsList.CameraSensitivity.ToString(CultureInfo.InvariantCulture));
        return InputControls.BuildStepper(valueLabel, options.ChangeCameraSensitivity);
    }

    private static Node BuildSwitchRow(OptionsList options, SwitchOption option) =>
        BuildSwitchRow(
            options, option.Name, () => option.IsOn(UserSettings.Instance.Options), isOn => options.Switch(option, isOn));

    private static Node BuildSwitchRow(OptionsList options, Phrase name, Func<bool> isOn, Action<bool> onChanged)
    {
        var toggleSwitch = InputControls.CreateSwitch(isOn: false, onChanged);
        options.RegisterRefresh(() => toggleSwitch.IsOn = isOn());
        return BuildRow(name, toggleSwitch.Node);
    }
}
