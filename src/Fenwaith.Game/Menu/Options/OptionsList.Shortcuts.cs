namespace Fenwaith.Game;

// Shortcuts for the options. The type of fire has no effect at the moment, because weapons are always fired with a button.
public abstract partial class OptionsList
{
    public void OnChangeCamSensitivity(int step) => ChangeCameraSensitivity(step);
    public void OnChangeCamVerticalAxis(bool isInverted) => Switch(SwitchOption.InvertedCamera, isInverted);
    public void OnChangeAutoAim(bool isOn) => Switch(SwitchOption.AimAssist, isOn);
    public void OnChangeQualityLow(bool isHighQuality) => Switch(SwitchOption.HighQuality, isHighQuality);
    public void OnChangeMusic(bool isOn) => Switch(SwitchOption.Music, isOn);
    public void OnChangeVoiceMessagesEnabled(bool isOn) => Switch(SwitchOption.VoiceMessages, isOn);
    public void OnChangeVoiceMessagesLanguage(int voiceIndex) => SelectVoice(voiceIndex);
    public void OnChangeJoyType(bool isAnalog) => Switch(SwitchOption.AnalogJoystick, isAnalog);

    public void OnChangeFireType(bool usesButton)
    {
        Settings.FireType = usesButton ? FireTypeEnum.Button : FireTypeEnum.Tap;
        OnChanged();
    }
}
