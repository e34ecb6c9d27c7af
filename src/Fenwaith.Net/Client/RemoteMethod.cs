using System.Reflection;

namespace Fenwaith.Net;

/// <summary>
/// Marks a method that other clients can call by name through a <see cref="NetView"/>. Parameters can be int, double, bool, string, Vector3
/// or byte[]. An optional last parameter of type <see cref="CallInfo"/> receives details about the call.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>Rate limit per caller. Calls beyond it are ignored, except for short bursts, which can follow a lag.</summary>
    public double MaxCallsPerSecond { get; init; } = 100;
}

/// <summary>Details about a received remote call: its sender, its view, and the shared time at which the server forwarded it.</summary>
/// <param name="Sender">The player who made the call; null if they have left the room in the meantime.</param>
public readonly record struct CallInfo(Player? Sender, NetView View, double Time);

/// <summary>A method that other clients can call, and the types of its parameters.</summary>
internal sealed class RemoteMethod
{
    private readonly MethodInvoker _invoker;
    private readonly ValueKind[] _parameterKinds;
    private readonly bool _takesCallInfo;
    private readonly double _maxCallsPerSecond;

    private RemoteMethod(MethodInfo method)
    {
        Name = method.Name;
        _invoker = MethodInvoker.Create(method);
        _maxCallsPerSecond = method.GetCustomAttribute<RemoteCallAttribute>()!.MaxCallsPerSecond;
        var types = method.GetParameters().Select(static parameter => parameter.ParameterType).ToArray();
        _takesCallInfo = types.LastOrDefault() == typeof(CallInfo);
        _parameterKinds = [.. types.SkipLast(_takesCallInfo ? 1 : 0).Select(GetSendableKind)];

        ValueKind GetSendableKind(Type type) => GetValueKind(type)
            ?? throw new ArgumentException($"{method.DeclaringType!.Name}.{Name} can't be called remotely: {type.Name} can't be sent.");
    }

    public string Name { get; }

    public static RemoteMethod[] FindRemoteMethods(Type type) =>
    [
        .. type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(static method => method.IsDefined(typeof(RemoteCallAttribute), inherit: true))
            .Select(static method => new RemoteMethod(method)),
    ];

    private bool Invoke(object behaviour, Value[] arguments, CallInfo info)
    {
        if (arguments.Length != _parameterKinds.Length) return false;
        var parameterValues = new object?[_parameterKinds.Length + (_takesCallInfo ? 1 : 0)];
        for (var i = 0; i < arguments.Length; i++)
        {
            if (arguments[i].Kind != _parameterKinds[i]) return false;
            parameterValues[i] = UnwrapValue(arguments[i]);
        }
        if (_takesCallInfo) parameterValues[^1] = info;
        _invoker.Invoke(behaviour, parameterValues.AsSpan());
        return true;
    }

    private static ValueKind? GetValueKind(Type type) =>
        type == typeof(int) ? ValueKind.Int :
        type == typeof(double) ? ValueKind.Double :
        type == typeof(bool) ? ValueKind.Bool :
        type == typeof(string) ? ValueKind.Text :
        type == typeof(Vector3) ? ValueKind.Vector :
        type == typeof(byte[]) ? ValueKind.Bytes : null;

    private static object UnwrapValue(Value value) => value.Kind switch
    {
        ValueKind.Int => value.Int,
        ValueKind.Double => value.Double,
        ValueKind.Bool => value.Bool,
        ValueKind.Vector => value.Vector,
        ValueKind.Bytes => value.Bytes,
        _ => value.Text, // no other kind can be a parameter
    };

    /// <summary>A remote method bound to one object, with a rate limit per caller.</summary>
    public sealed class BoundMethod(RemoteMethod method, object behaviour)
    {
        /// <summary>Calls of this many seconds can arrive at once after a lag.</summary>
        private const double BurstSeconds = 5;

        /// <summary>The time until which each caller has used up the limit. With a limit of ten, a call uses a tenth of a second.</summary>
        private readonly Dictionary<int, double> _timeUsedUntil = [];

        /// <summary>Counts a call towards the limit. Returns false if the caller has already made too many.</summary>
        public bool TryUseAllowance(in CallInfo info)
        {
            var callerId = info.Sender?.Id ?? 0; // all callers who have left the room share a limit
            var usedUntil = _timeUsedUntil.GetValueOrDefault(callerId);
            if (usedUntil > info.Time) usedUntil = 0; // after a restart, the server's clock may be behind
            var newUsedUntil = Math.Max(usedUntil, info.Time - BurstSeconds) + 1 / method._maxCallsPerSecond;
            if (newUsedUntil > info.Time) return false;
            _timeUsedUntil[callerId] = newUsedUntil;
            return true;
        }

        /// <summary>Calls the method. Returns false if the arguments don't fit its parameters.</summary>
        public bool Invoke(Value[] arguments, CallInfo info) => method.Invoke(behaviour, arguments, info);
    }
}
