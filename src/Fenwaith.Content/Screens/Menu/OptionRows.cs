namespace Fenwaith.Content;

/// <summary>The rows with the options, for the main menu and for the pause window of a battle.</summary>
public static class OptionRows
{
    private const float ButtonHeight = 42;

    private static UserSettings Settings => UserSettings.Instance;

    public static Node Build(OptionsList list)
    {
        var rows = Kit.Column().Gap(6).Named("Rows").And(
            Group(Words.Controls),
            Line(Words.CameraSpeed, BuildSpeedStepper(list)),
            Switch(Words.InvertCamera, list, static () => Settings.CameraSwitchAxisY, list.OnChangeCamVerticalAxis),
            Switch(Words.AimHelp, list, static () => OptionsList.IsAutoAimOn, list.OnChangeAutoAim));
        if (SystemUtils.IsMobilePlatform)
        {
            var isArranged = ArrangeControlsWindow.Switch();
            list.RegisterRefresh(isArranged.Get<SwitchEditor>()!.Setup);
            rows.And(
                Switch(Words.SmoothJoystick, list, static () => Settings.JoyType == JoyTypeEnum.Analog,
                    list.OnChangeJoyType),
                Line(Words.ScreenButtons,
                    Kit.Row(isArranged, BuildButton(Words.Arrange, InGameControlsEditor.Open)).Gap(12)));
        }
        if (ExternalServices.IsAvailable(ExternalServices.MotionController))
            rows.Add(Line(Words.MotionController, BuildButton(Words.SetUp, OptionsList.OnClickController)));
        return rows.And(
            Kit.Space(14),
            Group(Words.PictureAndSound),
            Switch(Words.HighQuality, list, static () => OptionsList.IsQualityHigh, list.OnChangeQualityLow),
            Switch(Words.Sound, list, static () => OptionsList.IsSoundOn, list.OnChangeSound),
            Switch(Words.Music, list, static () => Settings.IsMusic, list.OnChangeMusic),
            Switch(Words.VoiceMessages, list, static () => Settings.IsVoiceMesagesEnabled,
                list.OnChangeVoiceMessagesEnabled),
            Kit.Text(Words.Voice).Height(34),
            Voices.Choice(list));
    }

    /// <param name="clicked">Called for each click. A double-click shows the frame rate.</param>
    public static Node Version(Action clicked) =>
        Kit.Text(Words.Version.With(AppConstant.VersionCode), Theme.Small, Theme.Faint)
            .With(new Button { Clicked = clicked }).Named("Version");

    public static Node Credits() =>
        Buttons.Secondary(Words.Credits, WindowManager.ShowWindowCredits, height: Buttons.RowHeight);

    private static Node BuildButton(Phrase words, Action clicked) => Buttons.Secondary(words, clicked, height: ButtonHeight);
    private static Node Group(Phrase name) => Kit.Text(name, Theme.Small, Theme.Faint, FontWeight.SemiBold);

    /// <summary>A row with the name of an option on the left and its control on the right.</summary>
    public static Node Line(Phrase name, Node control) =>
        Kit.Row(Kit.Text(name), Kit.Space(), control).Height(44).Named(name.Name);

    private static Node BuildSpeedStepper(OptionsList list)
    {
        var value = Frames.Text("", Theme.Body, weight: FontWeight.SemiBold);
        list.RegisterRefresh(() => value.Text = OptionsList.Sensitivity.ToString(CultureInfo.InvariantCulture));
        return Choices.Stepper(value, list.OnChangeCamSensitivity);
    }

    private static Node Switch(Phrase name, OptionsList list, Func<bool> isOn, Action<bool> changed)
    {
        var control = Choices.Switch(isOn: false, changed);
        var look = control.Get<SwitchLook>()!;
        list.RegisterRefresh(() => look.IsOn = isOn());
        return Line(name, control);
    }
}
