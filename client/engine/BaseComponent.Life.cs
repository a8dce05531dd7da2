namespace Quillmoor.Engine;

// What others than the view itself may know of its life.
partial class BaseComponent
{
    public bool IsDestroyed => _life.IsCancellationRequested;

    /// <summary>Starts a step for somebody else. It gets the view's time and ends with the view.</summary>
    internal void RunStep(Func<Timeline, CancellationToken, Task> step)
    {
        if (!IsDestroyed) Run(() => step(Timeline, Life));
    }
}
