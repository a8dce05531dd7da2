namespace Quillmoor.Tools.Bench;

// What the bench and the game that it measures tell each other.
partial record Client
{
    public const string SceneVariable = "QUILLMOOR_BENCH_SCENE", StartVariable = "QUILLMOOR_BENCH_START", ScreenVariable = "QUILLMOOR_BENCH_SCREEN", TimesVariable = "QUILLMOOR_BENCH_TIMES", Sign = "bench: ", FaultSign = "fault: ";
    public const string FirstFrame = "first frame", Ready = "can play", Frames = "frames", FramesPerSecond = "a second", MedianFrame = "median ms", SlowFrame = "99 % ms", Cpu = "CPU %", Memory = "memory MB", MemoryLater = "later", WindowsSeen = "windows", Kept = "views kept", Opened = "ms to open", OpenedReplay = "its replay";
}
