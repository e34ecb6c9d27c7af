namespace Fenwaith.Game;

/// <summary>
/// Assigns the keys of the motion controller to actions. After the first key press, each further key is assigned to the next action in
/// <see cref="BlasterAction.All"/>.
/// </summary>
internal sealed class KeyAssignment
{
    private readonly BlasterKeyEnum[] _keys = new BlasterKeyEnum[BlasterAction.All.Length];

    /// <summary>Index of the action for which a key is expected. Null before the player has started.</summary>
    private int? _actionIndex;

    /// <summary>The assigned keys, in the same order as the actions. NONE for actions without a key.</summary>
    public IReadOnlyList<BlasterKeyEnum> Keys => _keys;

    /// <summary>The action for which a key is expected. Null before the player has started.</summary>
    public BlasterAction? CurrentAction => _actionIndex is { } index ? BlasterAction.All[index] : null;

    public void Load(UserSettings settings) => Reset(action => action.Key(settings));
    public void RestoreDefaults() => Reset(static action => action.DefaultKey);

    /// <summary>Saves the assigned keys. Actions without a key get their default one.</summary>
    public void Save(UserSettings settings)
    {
        for (var i = 0; i < _keys.Length; i++)
        {
            var action = BlasterAction.All[i];
            action.SetKey(settings, _keys[i] == BlasterKeyEnum.NONE ? action.DefaultKey : _keys[i]);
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
