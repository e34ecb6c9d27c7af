namespace Fenwaith.Engine;

/// <summary>Marks component classes and interfaces whose instances are listed in <see cref="Registry{T}"/>.</summary>
public interface IRegistered
{
    /// <summary>Position in <see cref="Registry{T}.All"/>: components with lower values come first.</summary>
    int SortOrder => 0;
}

/// <summary>Lists all components of a class or interface, from before OnCreated until they are destroyed.</summary>
public static class Registry<T> where T : class, IRegistered
{
    // Replaced instead of modified, so that components can be added and removed while other code iterates over it.
    private static T[] _components = [];

    /// <summary>The last component in the list, usually the newest. See <see cref="IRegistered.SortOrder"/>.</summary>
    public static T? NewestComponent => _components is [.., var newest] ? newest : null;
    public static ReadOnlySpan<T> All => _components;

    internal static void Add(T component)
    {
        var index = _components.TakeWhile(other => other.SortOrder <= component.SortOrder).Count();
        _components = [.. _components[..index], component, .. _components[index..]];
    }

    internal static void Remove(T component) => _components = Array.FindAll(_components, other => other != component);
}

/// <summary>Adds components to the <see cref="Registry{T}"/> of their class and of each interface.</summary>
internal abstract class Registrar
{
    private static readonly Dictionary<Type, Registrar[]> _registrarsByType = [];

    public static void Register(Component component)
    {
        if (component is not IRegistered) return;
        foreach (var registrar in GetRegistrars(component.GetType())) registrar.Add(component);
    }

    public static void Unregister(Component component)
    {
        if (component is not IRegistered) return;
        foreach (var registrar in GetRegistrars(component.GetType())) registrar.Remove(component);
    }

    private static Registrar[] GetRegistrars(Type type)
    {
        if (_registrarsByType.TryGetValue(type, out var registrars)) return registrars;
        var registeredTypes = type.GetInterfaces()
            .Where(static registeredType => registeredType != typeof(IRegistered) && registeredType.IsAssignableTo(typeof(IRegistered)));
        return _registrarsByType[type] = [.. registeredTypes.Append(type).Select(CreateRegistrar)];

        static Registrar CreateRegistrar(Type registeredType) =>
            (Registrar)Activator.CreateInstance(typeof(TypedRegistrar<>).MakeGenericType(registeredType))!;
    }

    protected abstract void Add(Component component);
    protected abstract void Remove(Component component);

    private sealed class TypedRegistrar<T> : Registrar where T : class, IRegistered
    {
        protected override void Add(Component component) => Registry<T>.Add((T)(object)component);
        protected override void Remove(Component component) => Registry<T>.Remove((T)(object)component);
    }
}
