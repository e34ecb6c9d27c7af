namespace Fenwaith.Engine;

/// <summary>Adds components to the <see cref="Registry{T}"/> of their class and of each interface, and removes them.</summary>
internal abstract class Registrar
{
    private static readonly Dictionary<Type, Registrar[]> _registrarsByType = [];

    public static Registrar[] GetRegistrars(Type type)
    {
        if (_registrarsByType.TryGetValue(type, out var registrars)) return registrars;
        var registeredTypes = type.GetInterfaces()
            .Where(static registeredType => registeredType != typeof(IRegistered) && registeredType.IsAssignableTo(typeof(IRegistered)));
        return _registrarsByType[type] = [.. registeredTypes.Append(type).Select(CreateRegistrar)];

        static Registrar CreateRegistrar(Type registeredType) =>
            (Registrar)Activator.CreateInstance(typeof(TypedRegistrar<>).MakeGenericType(registeredType))!;
    }

    public abstract void Add(Component component);
    public abstract void Remove(Component component);

    private sealed class TypedRegistrar<T> : Registrar where T : class, IRegistered
    {
        public override void Add(Component component) => Registry<T>.Add((T)(object)component);
        public override void Remove(Component component) => Registry<T>.Remove((T)(object)component);
    }
}
