using System.Collections.Concurrent;
using System.Reflection;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// Errors and exceptions that a game logs fail the test, unless <see cref="ExpectsErrorsAttribute"/> says that the test causes them.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class LoggedErrorsFailAttribute : BeforeAfterTestAttribute
{
    // A process runs one test at a time. The test's constructor has run before "Before" and counts too, so the list is emptied only at the
    // end.
    private static readonly ConcurrentQueue<(string Text, string Place)> _errors = new();

    static LoggedErrorsFailAttribute() => Log.Failed += AddError;

    /// <summary>For clients, which have logs of their own.</summary>
    internal static void AddError(string text, string place) => _errors.Enqueue((text, place));

    /// <summary>For servers, which log only errors.</summary>
    internal static void AddError(string text) => AddError(text, "");

    public override void After(MethodInfo method, IXunitTest test)
    {
        // A test that fails before its "using" leaves its game running, and then no other test of this process could start one.
        if (TestContext.Current.TestState?.Result == TestResult.Failed) GameHost.Running?.Dispose();
        var errors = _errors.ToArray();
        _errors.Clear();
        var expected = TextsOf(method);
        var possible = TextsOf(method.DeclaringType!);
        var unexpected = errors
            .Where(error => !expected.Concat(possible).Any(text => IsIn(error, text)))
            .DistinctBy(static error => error.Text)
            .Select(static error => $"{error.Text}\n{error.Place}")
            .ToArray();
        const string advice = "Errors were logged. "
            + "Mend their cause or, if the test brings them about on purpose, name them with [ExpectsErrors].";
        Assert.True(unexpected.Length == 0, $"{advice}\n{string.Join('\n', unexpected)}");
        if (test.TestMethodArguments.Length > 0) return; // not every row of a theory has to cause the errors
        foreach (var text in expected)
            Assert.True(errors.Any(error => IsIn(error, text)), $"The test expects this error, but nobody has logged it: {text}");
    }

    private static bool IsIn((string Text, string Place) error, string text) => error.Text.Contains(text, StringComparison.Ordinal);
    private static IReadOnlyList<string> TextsOf(MemberInfo member) => member.GetCustomAttribute<ExpectsErrorsAttribute>()?.Texts ?? [];
}

/// <summary>The test causes errors on purpose. On a class, each of its tests may cause them.</summary>
/// <param name="texts">A part of each error's text.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
public sealed class ExpectsErrorsAttribute(params string[] texts) : Attribute
{
    public IReadOnlyList<string> Texts => texts;
}
