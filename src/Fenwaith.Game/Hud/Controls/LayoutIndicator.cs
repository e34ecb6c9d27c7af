/*
 * Colours an icon by whether the touch controls differ from their defaults, read from the settings
 * on creation or set directly by the caller.
 */
namespace Fenwaith.Game;

/// <summary>An icon that shows whether the player has moved the touch controls.</summary>
public class LayoutIndicator : Component
{
    public required Icon Icon { get; init; }
    public required Color EditedColor { get; init; }
    public required Color DefaultColor { get; init; }
    public bool IsEdited { get; private set; }

    public override void OnCreated() => Refresh();

    /// <summary>
    /// Reads the settings again, which overrides an earlier ShowAsEdited or ShowAsDefault.
    /// </summary>
    public void Refresh() => Show(!ControlSetting.AreAllDefault(UserSettings.Instance));
    public void ShowAsEdited() => Show(isEdited: true);
    public void ShowAsDefault() => Show(isEdited: false);

    private void Show(bool isEdited)
    {
        IsEdited = isEdited;
        Icon.Color = isEdited ? EditedColor : DefaultColor;
    }
}
