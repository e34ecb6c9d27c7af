namespace Fenwaith.Game;

/// <summary>Shows whether the player has moved the touch controls. A click opens the keys of the motion controller.</summary>
public sealed partial class SwitchEditor : Component
{
    public required Icon Icon { get; init; }
    public required Color EditedColor { get; init; }
    public required Color DefaultColor { get; init; }
    public bool IsEdited { get; private set; }

    public override void OnCreated() => Setup();

    public void Setup() => Show(!ControlSetting.AreAllDefault(UserSettings.Instance));
    public void SetAsEdited() => Show(isEdited: true);
    public void SetAsDefault() => Show(isEdited: false);

    public static void OnClickSwitchEditor() => BlasterSetControls.Open();

    private void Show(bool isEdited)
    {
        IsEdited = isEdited;
        Icon.Color = isEdited ? EditedColor : DefaultColor;
    }
}
