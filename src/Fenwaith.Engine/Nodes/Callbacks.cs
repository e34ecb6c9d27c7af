using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>The callbacks that a component class overrides.</summary>
[Flags]
internal enum Callbacks
{
    None = 0,
    Created = 1,
    Started = 2,
    Ended = 4,
    Frame = 8,
    LateFrame = 16,
    PhysicsStep = 32,
    VolumeEntered = 64,
    VolumeLeft = 128,
    Touched = 256,
    FocusChanged = 512,
    PauseChanged = 1024,
}

/// <summary>Finds out by reflection, once per class, which callbacks it overrides, so that the engine never calls an empty one.</summary>
internal static class CallbacksOf
{
    private static readonly Dictionary<Type, Callbacks> _known = [];

    public static Callbacks Type(Type type)
    {
        lock (_known) // nodes may be built on several threads while a scene loads
        {
            if (_known.TryGetValue(type, out var calls)) return calls;
            foreach (var call in Enum.GetValues<Callbacks>())
                if (call != Callbacks.None && Overrides(type, call)) calls |= call;
            return _known[type] = calls;
        }
    }

    private static bool Overrides(Type type, Callbacks call) =>
        type.GetMethod(call.ToString(), BindingFlags.Instance | BindingFlags.Public)!.DeclaringType != typeof(Component);
}
