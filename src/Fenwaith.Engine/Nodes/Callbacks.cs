using System.Reflection;

namespace Fenwaith.Engine;

[Flags]
internal enum Callbacks
{
    None = 0,
    OnCreated = 1,
    OnStarted = 2,
    OnDestroyed = 4,
    OnFrame = 8,
    OnLateFrame = 16,
    OnPhysicsStep = 32,
    OnVolumeEntered = 64,
    OnVolumeLeft = 128,
    OnTouched = 256,
    OnFocusChanged = 512,
    OnPauseChanged = 1024,
}

/// <summary>Finds out, once per class, which callbacks it overrides. Empty ones are never called.</summary>
internal static class CallbackFinder
{
    private static readonly Dictionary<Type, Callbacks> _callbacksByType = [];

    public static Callbacks FindOverridden(Type type)
    {
        lock (_callbacksByType) // background threads build nodes too while a scene loads
        {
            if (_callbacksByType.TryGetValue(type, out var callbacks)) return callbacks;
            foreach (var callback in Enum.GetValues<Callbacks>())
                if (callback != Callbacks.None && OverridesCallback(type, callback)) callbacks |= callback;
            return _callbacksByType[type] = callbacks;
        }
    }

    private static bool OverridesCallback(Type type, Callbacks callback) =>
        type.GetMethod(callback.ToString(), BindingFlags.Instance | BindingFlags.Public)!.DeclaringType != typeof(Component);
}
