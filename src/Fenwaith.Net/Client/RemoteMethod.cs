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

    private readonly int _callInfoCount; // 1 if the method has a parameter for CallInfo, which isn't sent, or 0

    private RemoteMethod(MethodInfo method)
    {
        Name = method.Name;
        MaxCallsPerSecond = method.GetCustomAttribute<RemoteCallAttribute>()!.MaxCallsPerSecond;
        _invoker = MethodInvoker.Create(method);
        var types = method.GetParameters().Select(static parameter => parameter.ParameterType).ToArray();
        _callInfoCount = types.LastOrDefault() == typeof(CallInfo) ? 1 : 0;
        _parameterKinds = [.. types.SkipLast(_callInfoCount).Select(GetSendableKind)];

        ValueKind GetSendableKind(Type type) => GetValueKind(type)
            ?? throw new ArgumentException($"{method.DeclaringType!.Name}.{Name} can't be called remotely: {type.Name} can't be sent.");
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
        if (arguments.Length != _parameterKinds.Length) return false;
        var parameterValues = new object?[_parameterKinds.Length + _callInfoCount];
        for (var i = 0; i < arguments.Length; i++)
        {
            if (arguments[i].Kind != _parameterKinds[i]) return false;
            parameterValues[i] = UnwrapValue(arguments[i]);
        }
        if (_callInfoCount > 0) parameterValues[^1] = info;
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
