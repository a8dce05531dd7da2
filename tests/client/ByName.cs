using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(Quillmoor.Tests.ByName))]
[assembly: TestCaseOrderer(typeof(Quillmoor.Tests.ByName))]

namespace Quillmoor.Tests;

/// <summary>
/// The same order on every machine. By itself it follows from the folder that the tests lie in, and there is one game, which
/// each test finds as the former ones have left it.
/// </summary>
public sealed class ByName : ITestCollectionOrderer, ITestCaseOrderer
{
    public IReadOnlyCollection<TTestCollection> OrderTestCollections<TTestCollection>(IReadOnlyCollection<TTestCollection> testCollections)
        where TTestCollection : ITestCollection =>
        [.. testCollections.OrderBy(collection => collection.TestCollectionDisplayName, StringComparer.Ordinal)];

    public IReadOnlyCollection<TTestCase> OrderTestCases<TTestCase>(IReadOnlyCollection<TTestCase> testCases)
        where TTestCase : notnull, ITestCase =>
        [.. testCases.OrderBy(test => test.TestCaseDisplayName, StringComparer.Ordinal)];
}
