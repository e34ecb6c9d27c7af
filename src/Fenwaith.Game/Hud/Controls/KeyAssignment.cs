namespace Fenwaith.Game;

/// <summary>Assigns the motion controller's keys. The first press only starts, and each further key is for the next action.</summary>
internal sealed class KeyAssignment
{
    private readonly BlasterKeyEnum[] _keys = new BlasterKeyEnum[BlasterAction.All.Length];
    private int? _actionIndex; // index of the action for which a key is expected. Null before the player has started

    /// <summary>The assigned keys, in the same order as the actions. NONE for actions without a key.</summary>
    public IReadOnlyList<BlasterKeyEnum> Keys => _keys;

    /// <summary>The action for which a key is expected. Null before the player has started.</summary>
    public BlasterAction? CurrentAction => _actionIndex is { } index ? BlasterAction.All[index] : null;

    public void Load(UserSettings settings) => Reset(action => settings.ControllerButtons[action.Action]);
    public void RestoreDefaults() => Reset(static action => action.DefaultKey);

    /// <summary>Saves the assigned keys. Actions without a key get their default one.</summary>
    public void Save(UserSettings settings)
    {
        for (var i = 0; i < _keys.Length; i++)
        {
            var action = BlasterAction.All[i];
            settings.ControllerButtons[action.Action] = _keys[i] == BlasterKeyEnum.NONE ? action.DefaultKey : _keys[i];
        }
    }

    /// <summary>Assigns a key to the current action, unless the key already belongs to another one. The first key only starts.</summary>
    public void Press(BlasterKeyEnum key)
    {
        if (_actionIndex is not { } index)
        {
            Array.Clear(_keys);
            _actionIndex = 0;
            return;
        }
        if (_keys.Contains(key)) return;
        _keys[index] = key;
        _actionIndex = index + 1 < _keys.Length ? index + 1 : null;
    }

    private void Reset(Func<BlasterAction, BlasterKeyEnum> getKey)
    {
        for (var i = 0; i < _keys.Length; i++) _keys[i] = getKey(BlasterAction.All[i]);
        _actionIndex = null;
    }
}

public sealed record BlasterAction(Phrase Name, ControllerAction Action)
{
    /// <summary>All actions, in the order in which the player assigns their keys.</summary>
    public static readonly ImmutableArray<BlasterAction> All =
    [
        new(UiText.Play, ControllerAction.Play),
        new(UiText.Menu, ControllerAction.Menu),
        new(UiText.Fire, ControllerAction.Fire),
        new(UiText.FirePrimary, ControllerAction.FireCannon),
        new(UiText.FireRocket, ControllerAction.FireRocket),
        new(UiText.Sniper, ControllerAction.Scope),
        new(UiText.Shield, ControllerAction.Shield),
        new(UiText.MoveForward, ControllerAction.MoveForward),
        new(UiText.MoveBackward, ControllerAction.MoveBackward),
        new(UiText.MoveLeft, ControllerAction.MoveLeft),
        new(UiText.MoveRight, ControllerAction.MoveRight),
    ];

    public BlasterKeyEnum DefaultKey => ControllerButtons.GetDefault(Action);
}
