using System.Reflection;

namespace Fenwaith.Net;

/// <summary>A method that other clients can call, and the types of its parameters.</summary>
internal sealed class RemoteMethod
{
    private readonly MethodInvoker _invoker;
    private readonly ValueKind[] _parameters;
    private readonly bool _takesCallInfo;
    private readonly double _minInterval;

    private RemoteMethod(MethodInfo method)
    {
        Name = method.Name;
        _invoker = MethodInvoker.Create(method);
        _minInterval = 1 / method.GetCustomAttribute<RemoteCallAttribute>()!.MaxPerSecond;
        var types = method.GetParameters().Select(static parameter => parameter.ParameterType).ToArray();
        _takesCallInfo = types.LastOrDefault() == typeof(CallInfo);
        _parameters = [.. types.SkipLast(_takesCallInfo ? 1 : 0).Select(KindThatTravels)];

        ValueKind KindThatTravels(Type type) => KindOf(type)
            ?? throw new ArgumentException($"{method.DeclaringType!.Name}.{Name} can't be called remotely: {type.Name} can't be sent.");
    }

    public string Name { get; }

    /// <summary>A remote method bound to one object, with a rate limit per caller.</summary>
    public sealed class Bound(RemoteMethod method, object behaviour)
    {
        private const double BurstSeconds = 5;

        private readonly Dictionary<int, double> _usedUntil = [];

        public bool IsOverLimit(in CallInfo info)
        {
            var caller = info.Sender?.Actor ?? 0;
            var used = _usedUntil.GetValueOrDefault(caller);
            if (used > info.Time) used = 0; // after a restart, the server's clock may be behind
            var until = Math.Max(used, info.Time - BurstSeconds) + method._minInterval;
            if (until > info.Time) return true;
            _usedUntil[caller] = until;
            return false;
        }

        /// <summary>Calls the method. Returns false if the arguments don't fit its parameters.</summary>
        public bool Invoke(Value[] arguments, CallInfo info) => method.Invoke(behaviour, arguments, info);
    }

    public static RemoteMethod[] Of(Type type) =>
    [
        .. type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(static method => method.IsDefined(typeof(RemoteCallAttribute), inherit: true))
            .Select(static method => new RemoteMethod(method)),
    ];

    private bool Invoke(object behaviour, Value[] arguments, CallInfo info)
    {
        if (arguments.Length != _parameters.Length) return false;
        var given = new object?[_parameters.Length + (_takesCallInfo ? 1 : 0)];
        for (var i = 0; i < arguments.Length; i++)
        {
            if (arguments[i].Kind != _parameters[i]) return false;
            given[i] = Content(arguments[i]);
        }
        if (_takesCallInfo) given[^1] = info;
        _invoker.Invoke(behaviour, given.AsSpan());
        return true;
    }

    private static ValueKind? KindOf(Type type) =>
        type == typeof(int) ? ValueKind.Int :
        type == typeof(double) ? ValueKind.Double :
        type == typeof(bool) ? ValueKind.Bool :
        type == typeof(string) ? ValueKind.Text :
        type == typeof(Vector3) ? ValueKind.Vector :
        type == typeof(byte[]) ? ValueKind.Bytes : null;

    private static object Content(Value value) => value.Kind switch
    {
        ValueKind.Int => value.Int,
        ValueKind.Double => value.Double,
        ValueKind.Bool => value.Bool,
        ValueKind.Vector => value.Vector,
        ValueKind.Bytes => value.Bytes,
        _ => value.Text,
    };
}
