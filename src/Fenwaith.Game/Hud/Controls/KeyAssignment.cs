namespace Fenwaith.Game;

/// <summary>Assigns the motion controller's keys to one action after the other. The first press only starts this.</summary>
internal sealed class KeyAssignment
{
    private readonly BlasterKeyEnum[] _keys = new BlasterKeyEnum[AssignableAction.All.Length];
    private int? _actionIndex; // the action that gets the next key. Null before the first and after the last one

    /// <summary>The assigned keys, in the same order as the actions. NONE for actions without a key.</summary>
    public IReadOnlyList<BlasterKeyEnum> Keys => _keys;

    /// <summary>The action for which a key is expected. Null while the next press would start the assignment.</summary>
    public AssignableAction? CurrentAction => _actionIndex is { } index ? AssignableAction.All[index] : null;

    public void Load(UserSettings settings) => SetAll(action => settings.ControllerButtons[action.Id]);
    public void RestoreDefaults() => SetAll(static action => action.DefaultKey);

    /// <summary>Saves the assigned keys. Actions without a key get their default one.</summary>
    public void Save(UserSettings settings)
    {
        for (var i = 0; i < _keys.Length; i++)
        {
            var action = AssignableAction.All[i];
            settings.ControllerButtons[action.Id] = _keys[i] == BlasterKeyEnum.NONE ? action.DefaultKey : _keys[i];
        }
    }

    public void Press(BlasterKeyEnum key)
    {
        if (_actionIndex is not { } index)
        {
            Array.Clear(_keys);
            _actionIndex = 0;
            return;
        }
        var isAlreadyAssigned = _keys.Contains(key);
        if (isAlreadyAssigned) return;
        _keys[index] = key;
        _actionIndex = index + 1 < _keys.Length ? index + 1 : null;
    }

    private void SetAll(Func<AssignableAction, BlasterKeyEnum> getKey)
    {
        for (var i = 0; i < _keys.Length; i++) _keys[i] = getKey(AssignableAction.All[i]);
        _actionIndex = null;
    }
}
