using System.Reflection;

namespace Fenwaith.Net;

/// <summary>
/// Marks a method that other clients can call by name through a <see cref="NetView"/>. Parameters can be int, double,
/// bool, string, Vector3 or byte[]. An optional last parameter of type <see cref="CallInfo"/> receives details about
/// the call.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>Rate limit per caller. Further calls are ignored, except for short bursts after a lag.</summary>
    public double MaxCallsPerSecond { get; init; } = 100;
}

/// <summary>Details about a received remote call. The time is when the server forwarded it.</summary>
/// <param name="Sender">The player who made the call; null if they have left the room in the meantime.</param>
public readonly record struct CallInfo(Player? Sender, NetView View, double Time);

/// <summary>A method that other clients can call. Checks that their arguments fit its parameters.</summary>
internal sealed class RemoteMethod
{
    private readonly MethodInvoker _invoker;
    private readonly int _parameterCount;
    private readonly ValueKind[] _sentKinds; // the kinds of the arguments that callers send
    private readonly bool _takesCallInfo; // whether the last parameter is the CallInfo, which isn't sent

    private RemoteMethod(MethodInfo method)
    {
        Name = method.Name;
        MaxCallsPerSecond = method.GetCustomAttribute<RemoteCallAttribute>()!.MaxCallsPerSecond;
        _invoker = MethodInvoker.Create(method);
        var types = method.GetParameters().Select(static parameter => parameter.ParameterType).ToArray();
        _parameterCount = types.Length;
        _takesCallInfo = types.LastOrDefault() == typeof(CallInfo);
        var sentTypes = _takesCallInfo ? types[..^1] : types;
        _sentKinds = [.. sentTypes.Select(GetSendableKind)];

        ValueKind GetSendableKind(Type type) => GetValueKind(type)
            ?? throw new ArgumentException(
                $"{method.DeclaringType!.Name}.{Name} can't be called remotely: {type.Name} can't be sent.");
    }

    public string Name { get; }
    public double MaxCallsPerSecond { get; }

    public static RemoteMethod[] FindRemoteMethods(Type type) =>
    [
        .. type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(static method => method.IsDefined(typeof(RemoteCallAttribute), inherit: true))
            .Select(static method => new RemoteMethod(method)),
    ];

    /// <summary>Calls the method. Returns false if the arguments don't fit its parameters.</summary>
    public bool TryInvoke(object behaviour, Value[] arguments, CallInfo info)
    {
        if (arguments.Length != _sentKinds.Length) return false;
        var parameterValues = new object?[_parameterCount];
        for (var i = 0; i < arguments.Length; i++)
        {
            if (arguments[i].Kind != _sentKinds[i]) return false;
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
        ValueKind.Text => value.Text,
        ValueKind.Vector => value.Vector,
        ValueKind.Bytes => value.Bytes,
        _ => throw new ArgumentException($"{value.Kind} can't be the kind of a parameter."),
    };
}
