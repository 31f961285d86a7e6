# The family's home: what the sky does at each time of day, the five places of the day before it, and the pieces of the small games.
from lib import *
W,HH=768,1420
def begin(n): new(n,'',W,HH,5)
def cloud(x,y,k,o=.9): E(x,y,58*k,18*k,'#ffffff',0,o=o); C(x-18*k,y-16*k,24*k,'#ffffff',0,o=o); C(x+16*k,y-22*k,30*k,'#ffffff',0,o=o)
def hills(a,b,c): P('M0 900Q180 800 384 880T768 840V1420H0Z',a,4); P('M0 980Q260 890 470 970T768 940V1420H0Z',b,4); P('M0 1060Q200 1010 420 1060T768 1040V1420H0Z',c,4)
for i,(a,b,h) in enumerate((('#ffb8a0','#fff0c8',('#b9d08a','#9cbf74','#84ab5e')),('#6fb7e6','#e4f6ff',('#9ccf74','#86bd60','#6fa74c')),('#f6b45c','#fff0c0',('#c9c06a','#b0aa52','#98944a')),('#1f2a5a','#6a5c98',('#4a5a86','#3c4a76','#2f3b64'))),1):
    begin('sky_%d'%i); P('M0 0H768V1420H0Z',vgrad([(0,a),(1,b)],0,250,0,950),0)
    if i==1: C(560,800,150,rgrad([(0,'#fffbe0'),(.5,'#ffe08a',.8),(1,'#ffe08a',0)],560,800,150),0); C(560,800,52,'#fff3b0',0)
    if i==2: C(590,470,120,rgrad([(0,'#fffbe0'),(1,'#fff3a0',0)],590,470,120),0); C(590,470,54,'#fff6c0',0)
    if i==3: C(180,640,170,rgrad([(0,'#fff3c0'),(1,'#ffcf70',0)],180,640,170),0); C(180,640,60,'#fff0b0',0)
    if i==4:
        P('M548 444A60 60 0 1 0 616 520A58 58 0 0 1 548 444Z','#fff3da',0)
        for x,y,r in ((150,420,9),(250,560,6),(330,400,8),(430,600,6),(640,660,8),(120,680,7),(480,380,6),(210,760,5),(600,780,5)): P(star(x,y,r*1.8,.3,4),'#fff3da',0)
    else: cloud(120,520,1.3); cloud(430,640,1); cloud(560,330,.9,.8)
    hills(*h)
begin('rain'); P('M0 0H768V1420H0Z',vgrad([(0,'#7890a8'),(1,'#d4dee0')],0,250,0,950),0); cloud(120,520,1.6); cloud(430,600,1.4); cloud(620,460,1.5,.8); hills('#8fab7c','#78966a','#64825c')
for i in range(120): L('M%d %dl-12 40'%(i*199%783,360+i*i*37%1030),'#ffffff',5,o=.6)
for x,y,r in ((180,1120,80),(520,1180,110),(260,1290,130)): E(x,y,r,r*.2,'#b4cad2',4)
begin('lake'); P('M0 0H768V1420H0Z',vgrad([(0,'#f6b45c'),(1,'#fff0c0')],0,250,0,950),0); C(180,640,170,rgrad([(0,'#fff3c0'),(1,'#ffcf70',0)],180,640,170),0); C(180,640,60,'#fff0b0',0); cloud(430,560,1); cloud(600,420,.9)
P('M0 860Q200 780 420 850T768 820V1420H0Z','#a9b35a',4); P('M0 900H768V1420H0Z',vgrad([(0,'#ffd79a'),(.25,'#7cc6c8'),(1,'#2f7ba0')],0,900,0,1420),4)
for x,y,w in ((60,960,150),(420,950,210),(240,1020,190),(560,1060,170),(40,1110,220),(380,1160,200),(150,1250,240),(520,1280,190)): L('M%d %dh%d'%(x,y,w),'#ffffff',6,o=.45)
P('M470 1000h210q-14 62-64 62h-92q-42 0-54-62z','wood',5); L('M476 1022h198','#6b4322',3); L('M520 1040L450 1080M630 1040L700 1080','#8d5c32',9)
E(576,986,26,18,'#ffd84a',4); C(600,962,16,'#ffd84a',4); P('M614 960l16 5-16 7z','orange',3); C(604,958,3,'ink',0)
def hole(d,f,w=5): D.b.append('<path fill-rule="evenodd" d="%s"%s/>'%(d,at(f,w,None,None,None)))
ARCH='M96 1060V620A288 260 0 0 1 672 620V1060Z'
def room(n,wall,floor,trim,bars=1):
    begin('room_%d'%n); hole('M0 0H768V1140H0Z'+ARCH,vgrad([(0,wall[0]),(1,wall[1])],0,0,0,1140),5)
    P(ARCH,'none',24,trim[1]); P(ARCH,'none',13,trim[0])
    if bars: L('M384 362V1058M98 700H670',trim[1],14); L('M384 362V1058M98 700H670',trim[0],7)
    R(70,1050,628,30,8,trim[0],5)
    P('M0 1140H768V1420H0Z',vgrad([(0,floor[0]),(1,floor[1])],0,1140,0,1420),5)
    for y,k in ((1180,0),(1236,1),(1310,0)): L('M0 %dH768'%y,floor[2],3)
    for x in (90,300,520,700): L('M%d 1140L%d 1420'%(x,(x-384)*1.6+384),floor[2],3)
    R(-10,1118,788,26,4,trim[1],5)
def rug(a,b): E(384,1290,270,62,'#000000',0,o=.18); E(384,1282,262,56,a,5); E(384,1280,222,43,'none',5,b)
def pillow(x,y,r,c,k=1): P('M%g %gq%g -14 %g 0q14 %g 0 %gq%g 14 %g 0q-14 %g 0 %gz'%(x,y,46*k,92*k,32*k,64*k,-46*k,-92*k,-32*k,-64*k),c,5,t='rotate(%g %g %g)'%(r,x+46*k,y+32*k)); C(x+46*k,y+32*k,5,'ink',0)
# 1 the parlour, with too many pillows
room(1,('#b86a5a','#8a443c'),('#a8744a','#7a4e2e','#6b4226'),('#f0cf8a','#a87434')); rug('#4a78b5','#f6d36b')
for x,y,r,c in ((-16,1230,-8,'blue'),(20,1176,10,'gold'),(54,1250,4,'pink'),(604,1250,6,'green'),(650,1190,-12,'purple'),(684,1256,10,'gold')): pillow(x,y,r,c,1.15)
# 2 the dining room
room(2,('#d8b070','#a87c42'),('#8d5c32','#6b4322','#573519'),('#c98a52','#7a4e28')); rug('#a33b4a','#f6d36b')
for y,xs in ((420,(20,)),(420,(700,))):
    for x in xs: C(x+12,y,44,'cream',5); C(x+12,y,28,'none',4,'#4a78b5')
P('M-20 1250H170V1420H-20Z','wood',5); P('M-20 1238H186V1266H-20Z','wood',5); P('M40 1238q-8-58 44-58t44 58z','iron',5); L('M66 1168q-10-14 0-26t0-26M98 1168q-10-14 0-26t0-26','#ffffff',5,o=.6); P('M598 1250H790V1420H598Z','wood',5); P('M584 1238H790V1266H584Z','wood',5); P('M640 1238q4-44 52-44t50 44z','tan',5); L('M664 1212l14-8M690 1206l14-8','#fff3da',5)
# 3 the rose garden
begin('room_3'); P('M0 1010q40-40 90-14t100-8t110 6t100-10t104 8t104-10t160 22V1420H0Z','#5f9440',5); P('M0 1130H768V1420H0Z',vgrad([(0,'#a5d070'),(1,'#7bb04c')],0,1130,0,1420),5); P('M250 1420Q330 1250 300 1130H468Q440 1250 520 1420Z','#ecd9a8',5)
for x in range(20,768,92):
    if not 250<x<480: R(x,1040,34,130,6,'white',5); P('M%d 1042l17-22 17 22z'%x,'white',5)
L('M0 1080H290M478 1080H768M0 1130H290M478 1130H768','ink',16); L('M0 1080H290M478 1080H768M0 1130H290M478 1130H768','#f2ece0',8)
for x,y,c in ((40,1230,'red'),(110,1290,'pink'),(30,1340,'gold'),(650,1240,'pink'),(720,1300,'red'),(640,1350,'gold'),(180,1220,'red'),(580,1210,'gold')):
    L('M%d %dv52'%(x,y),'#4c7a35',8); E(x-13,y+32,13,7,'green',3,rot=25); C(x,y,23,c,5); C(x,y,13,'none',3,'ink',.5); C(x,y,5,'ink',0,o=.5)
# 4 the wash house
room(4,('#a9cfd8','#6f9fae'),('#d9cdb4','#a89a7e','#8f8268'),('#fff3da','#b9a884'))
L('M-10 330Q384 420 778 330','#fff3da',6)
for x,y,c in ((90,354,'red'),(190,370,'gold'),(610,364,'blue'),(700,346,'green')): P('M%d %dh40v56q0 14 20 16q22 4 20 22h-44q-30 0-32-34z'%(x,y),c,5); L('M%d %dh40'%(x,y+12),'#fff3da',6)
for x in (-40,612): P('M%d 1190h200l-24 150q-76 24-152 0z'%x,'wood',5); L('M%d 1236h184M%d 1296h166'%(x+8,x+17),'#7d8a96',10); E(x+100,1190,100,24,'#dff2fa',5); C(x+60,1176,22,'#ffffff',3,o=.9); C(x+96,1166,30,'#ffffff',3,o=.9); C(x+136,1178,20,'#ffffff',3,o=.9)
# 5 the library
room(5,('#5f7a5a','#3d5440'),('#7a4e28','#573519','#472a12'),('#d9a45c','#8d5c32')); rug('#7a4fa0','#f6d36b')
for x0 in (-14,676):
    R(x0,480,106,650,6,'wood2',5)
    for y in range(560,1130,95):
        for i,c in enumerate(('red','blue','gold','green','purple')): R(x0+9+i*18,y-62+(i*7+y)%13,16,62-(i*7+y)%13,2,c,3)
        R(x0,y,106,12,2,'wood',3)
# what hides a wife who is not here yet, and an empty nursery
new('curtain','',768,1000,5); P('M0 0H768V960Q384 1000 0 960Z',vgrad([(0,'#c4505a'),(1,'#8a2c38')],0,0,0,1000),5)
for x in range(48,768,96): P('M%d 0Q%d 500 %d 970H%dQ%d 500 %d 0Z'%(x,x-16,x,x+30,x+22,x+30),'#742634',0,o=.55)
P('M0 0H768V60Q720 110 672 60T576 60T480 60T384 60T288 60T192 60T96 60T0 60Z','gold',5); L('M0 930Q384 972 768 930','#f6d36b',12)
# speech, a round button, hearts
new('speech_tail','',64,44,4.5); P('M6 -4L30 38L56 -4','#fffdf4'); R(2,-10,60,11,0,'#fffdf4',0)
new('speech_me','',160,100,4.5); R(5,5,150,90,20,'#dff0c8')
new('speech_she','',160,100,4.5); R(5,5,150,90,20,'#fffdf4')
new('round','',128,128,5); C(64,68,56,'#000000',0,o=.25); C(64,62,56,'gold'); C(64,62,46,vgrad([(0,'#fff8e6'),(1,'#ecd3a0')],0,16,0,108),3.5)
HEART='M64 112C8 74 6 40 26 24Q48 10 64 36Q80 10 102 24C122 40 120 74 64 112Z'
new('heart','',128,128,6); P(HEART,'#e8506a'); H('M30 50Q30 34 44 32',7)
new('heart_empty','',128,128,6); P(HEART,'#6b4a42')
# soap bubbles: plain, with a star, with a duck who lives there
for n,c in (('bubble_1','#8fd0f0'),('bubble_2','#f7c0dc'),('bubble_3','#ffe9a0')):
    new(n,'',128,128,4); C(64,64,56,rgrad([(0,'#ffffff',.1),(.7,c,.35),(1,c,.95)],64,64,56),4,'#ffffff')
    if n[-1]=='2': P(star(64,68,26),'gold',4)
    if n[-1]=='3': E(62,78,27,18,'#ffd84a',4); C(80,56,16,'#ffd84a',4); P('M94 54l16 5-16 7z','orange',3); C(84,52,3,'ink',0); P('M44 74q10 12 22 4','none',3)
    H('M26 46Q34 28 52 22',7,.95); C(96,92,5,'#ffffff',0,o=.8)
new('tub','',768,300,5); P('M30 70H738L690 300H78Z','wood'); L('M44 130H724M62 220H706','#7d8a96',16); E(384,70,356,46,'#e6f6fc')
for x,y,r in ((90,62,34),(150,44,42),(220,60,36),(300,40,46),(384,56,38),(460,38,46),(540,58,40),(610,44,42),(680,62,34)): C(x,y,r,'#ffffff',3.5,'#a9cfe0')
# cards, plates, a can, a pillow
new('card_back','',96,128,4.5); R(5,5,86,118,10,'red'); R(14,14,68,100,6,'none',3,'#f6d36b'); P(star(48,64,22),'gold',3)
new('card_rose','',96,128,4.5); R(5,5,86,118,10,'#fffdf4'); L('M48 70V108','#4c7a35',6); C(48,50,24,'red'); C(48,50,12,'none',3); E(34,92,12,6,'green',3,rot=20)
new('card_goose','',96,128,4.5); R(5,5,86,118,10,'#cfe6f2'); E(46,88,28,18,'white'); P('M58 84Q72 54 56 36Q44 28 40 42Q54 52 44 82Z','white'); P('M40 40L24 46L42 50Z','orange',3.5); C(48,40,2.6,'ink',0)
new('plate','',128,96,4.5); E(64,64,58,26,'white'); E(64,60,40,16,'#e6eef2',3); E(46,48,20,15,'tan'); E(82,48,20,15,'tan'); E(64,36,20,15,'tan')
new('plate_empty','',128,96,4.5); E(64,64,58,26,'white'); E(64,60,40,16,'#e6eef2',3); L('M50 58h8M70 64h5','#b98a52',4)
new('watering_can','',128,128,5); TUBE('M88 52Q120 44 112 84','steel',7); P('M34 50H90V108Q62 116 34 108Z','green'); P('M36 84L10 48L20 42L36 62Z','green'); P('M4 48L22 34L26 42L10 54Z','steel'); E(62,50,28,8,'green2')
new('pillow','',128,128,5); P('M14 30Q64 14 114 30Q124 64 114 98Q64 114 14 98Q4 64 14 30Z','blue'); P(star(64,64,22),'gold',4)
# gifts
new('gift_socks','',128,128,5)
for x,c in ((12,'red'),(52,'green')): P('M%d 16h34v54q0 12 18 16q16 6 12 24h-46q-18 0-18-24z'%x,c); L('M%d 30h34M%d 48h34'%(x,x),'#fff3da',7)
new('gift_whistle','',128,128,5); P('M20 44H112V66H84A30 30 0 1 1 26 76Q20 60 20 44Z','steel'); C(54,78,10,'ink',0); C(28,30,9,'none',5)
new('invitation','',128,128,5); R(10,30,108,76,8,'cream'); L('M12 34L64 76L116 34'); P('M64 92C44 78 44 64 52 60Q60 56 64 66Q68 56 76 60C84 64 84 78 64 92Z','#e8506a',4)
# the study's wheel: ten things to learn, and the hand
new('wheel','',600,600,6); C(300,306,292,'#000000',0,o=.25); C(300,300,290,'wood'); C(300,300,268,'gold')
for i in range(10):
    a,b=math.radians(i*36-90),math.radians(i*36-54); P('M300 300L%.1f %.1fA256 256 0 0 1 %.1f %.1fZ'%(300+256*math.cos(a),300+256*math.sin(a),300+256*math.cos(b),300+256*math.sin(b)),('#fff3da','#f3dcae')[i%2],4)
new('wheel_hand','',600,600,6); P('M300 300L%.1f %.1fA262 262 0 0 1 %.1f %.1fZ'%(300+262*math.sin(math.radians(-18)),300-262*math.cos(math.radians(18)),300+262*math.sin(math.radians(18)),300-262*math.cos(math.radians(18))),'#ff9a3c',7,'#c4473a',.5)
new('wheel_hub','',200,200,6); C(100,104,92,'#000000',0,o=.25); C(100,100,90,'red'); C(100,100,72,'crimson',4)
# the soft hunt: a meadow in four layers, who runs there, the crossbow and its arrow with a ball of wool
new('meadow','',768,1290,5); P('M0 0H768V1290H0Z',vgrad([(0,'#6fb7e6'),(1,'#eef8ff')],0,0,0,620),0); C(610,170,130,rgrad([(0,'#fffbe0'),(1,'#fff3a0',0)],610,170,130),0); C(610,170,56,'#fff6c0',0)
cloud(140,230,1.3); cloud(420,130,1); cloud(330,360,.9,.8)
P('M0 500Q160 400 350 470T768 430V700H0Z','#a8cfa0',4); P('M0 560Q240 480 470 540T768 500V760H0Z','#9ccf74',4)
for x,y,k in ((60,540,1),(140,528,.8),(560,520,.9),(660,512,1.1),(730,520,.8)): R(x-5*k,y,10*k,34*k,2,'wood',3); C(x,y-16*k,30*k,'green',4); C(x-20*k,y,22*k,'green',4); C(x+20*k,y,22*k,'green',4)
for y,a,b in ((600,'#b5da7c','#8fbf5c'),(800,'#a5d070','#7bb04c'),(1000,'#93c25e','#669a3e')):
    P('M0 %dq60-26 120-8t130-6t120 8t130-8t120 6t148-10V1290H0Z'%y,vgrad([(0,a),(1,b)],0,y,0,y+200),5)
    for i,x in enumerate(range(24,768,76)):
        yy=y+96+(i*37)%70; L('M%d %dq-6-16-12-20M%d %dv-26M%d %dq6-16 12-20'%(x,yy,x,yy,x,yy),'#4c7a35',5)
        if i%2: C(x+30,yy-8,8,('#ffffff','#f3a9b8','#f6d36b')[(i+y//100)%3],3); C(x+30,yy-8,3,'gold',0)
def eye(x,y,r=3.4): C(x,y,r,'ink',0); C(x+1.2,y-1.2,r*.35,'#ffffff',0)
def legs(c,*xs,y=94,h=25,w=11):
    for x in xs: R(x,y,w,h,5,c,4)
new('prey_0','',128,128,4.5); C(20,88,11,'white',4); legs('tan',34,70,y=100,h=19,w=20); E(52,84,36,25,'tan'); E(88,36,8,25,'tan',4,rot=-12); E(102,38,8,25,'tan',4,rot=14); E(102,40,3,15,'pink',0,rot=14); E(92,68,23,20,'tan'); eye(100,63); C(114,68,4,'pink',3); L('M106 76q4 4 8 1',w=3)
new('prey_1','',128,128,4.5); L('M18 74q-12-4-10-14t12-2',s='#c9607c',w=5); legs('pink',28,46,72,88); E(58,76,44,29,'pink'); P('M78 44l-6-20l22 10z','pink',4); E(94,66,25,22,'pink'); E(114,72,9,12,'#f7c4d0',4); C(112,69,2,'ink',0); C(116,75,2,'ink',0); eye(98,58); C(40,70,10,'#d98098',0,o=.6); C(60,86,7,'#d98098',0,o=.6)
new('prey_2','',128,128,4.5); legs('wood',24,40,70,84,y=84,h=35,w=10); E(54,74,38,21,'wood'); P('M72 74Q84 60 82 40L102 42Q102 70 84 84Z','wood'); L('M88 28q-14-8-12-22M80 16l-12 0M98 28q10-8 10-22M105 16l12 0','#6b4322',6); E(98,40,20,14,'wood',rot=12); E(82,32,10,5,'wood',3.5,rot=30); eye(98,36); C(115,46,4,'ink',0); C(20,66,8,'white',4)
for x,y in ((40,66),(54,62),(48,78),(64,72)): C(x,y,3.4,'#fff3da',0)
new('prey_3','',128,128,4.5); legs('tan',40,58,78,y=102,h=17,w=13); P('M10 104'+''.join('L%d %dL%d %d'%(x,y,x+8,y+14) for x,y in ((4,84),(8,66),(18,50),(32,38),(48,32),(64,32),(78,38)))+'L92 62Q96 92 88 106Z','dark'); P('M84 62Q108 64 120 90Q112 106 84 106Q72 84 84 62Z','tan'); C(119,89,5.5,'ink',0); eye(98,80); L('M100 98q6 3 10-1',w=3); C(42,40,11,'red',4); L('M42 30l4-8','#4c7a35',4)
new('prey_4','',128,128,4.5); P('M12 66L30 56L34 78Z','white',4); E(58,70,36,21,'white'); P('M78 66Q84 50 92 46L104 58Q96 74 84 80Z','white'); C(98,48,17,'green'); P('M110 42l16 6l-15 8z','gold',3.5); eye(101,44); P('M44 66Q34 30 62 14Q78 40 72 68Z','steel'); L('M58 30q2 18 0 28',w=3); L('M84 72q8-4 10-12','#fff3da',5)
new('prey_5','',128,128,4.5); P('M96 70Q120 50 122 74Q116 92 98 86Z','iron'); legs('iron',38,54,78,92,y=88,h=31,w=11); E(68,76,38,22,'iron'); P('M46 44L52 20L30 34ZM28 40L26 16L12 36Z','iron',4); P('M50 36Q60 66 42 78Q24 80 4 66Q2 58 12 54Q18 34 36 32Z','iron'); P('M4 66Q14 58 28 62Q34 72 24 75Q12 74 4 66Z','#fff3da',3); C(6,61,4.5,'ink',0); eye(24,50); P('M38 78q14 8 28-6l2 12q-14 12-28 4z','red',4); P('M44 86l-4 22l14-4l2-16z','red',4)
new('crossbow','',256,256,6); C(128,238,26,'#000000',0,o=.2); R(112,70,32,170,10,'wood'); R(104,176,48,54,10,'wood'); L('M24 124Q70 62 128 66Q186 62 232 124','ink',21); L('M24 124Q70 62 128 66Q186 62 232 124','#d2574a',11); L('M24 124L128 168L232 124','#fff3da',5); C(24,124,9,'gold',4); C(232,124,9,'gold',4); L('M120 96V160','#7a4e28',4)
new('soft_arrow','',64,160,5); L('M32 40V138','ink',13); L('M32 40V138','#d8ab6c',6); P('M32 128L14 142V158L32 144L50 158V142Z','blue',4); C(32,32,25,'pink'); L('M14 26q18-14 36 2M12 38q20-12 40 0M22 52q12-8 22-2',s='#c9607c',w=3.5)
# the page on which two children are married
new('certificate','',680,960,5); R(8,8,664,944,26,'cream'); R(30,30,620,900,18,'none',7,'gold'); R(44,44,592,872,12,'none',2.5,'#c9913a')
for x,y,a in ((44,44,0),(636,44,90),(636,916,180),(44,916,270)):
    G('translate(%d %d) rotate(%d)'%(x,y,a)); L('M10 96Q14 14 96 10','#4c7a35',6)
    for u,v,r in ((14,70,-60),(70,14,-30),(34,46,20),(48,32,70)): E(u,v,15,7,'green',3,rot=r)
    C(22,22,24,'pink',4); C(22,22,14,'none',3,'#c9607c'); C(22,22,5,'#c9607c',0); C(94,12,13,'red',3.5); C(12,94,13,'red',3.5); C(94,12,5,'gold',0); C(12,94,5,'gold',0); X()
new('heart_frame','',300,340,6); P('M20 330V150A130 130 0 0 1 280 150V330Z',vgrad([(0,'#cfe6f2'),(1,'#f6fbe8')],0,20,0,330)); P('M20 330V150A130 130 0 0 1 280 150V330Z','none',14,'#b9802a'); P('M20 330V150A130 130 0 0 1 280 150V330Z','none',7,'#f6d36b')
SL=dict(speech_me='30,30,30,30',speech_she='30,30,30,30')
saveNamed('family')
p=__import__('pathlib').Path(__file__).resolve().parents[2]/'family/index.txt'
p.write_text(''.join(l+('\tslice='+SL[l] if l in SL else '')+'\n' for l in p.read_text().split('\n') if l))
# photographs: a wife before the place of her first date. They are put together from the finished pictures
import re
ROOT=__import__('pathlib').Path(__file__).resolve().parents[2]
def piece(file,tag,transform):
    svg=re.search(r'<svg[^>]*>(.*)</svg>',(ROOT/file).read_text(),re.S).group(1)
    return '<g transform="%s">%s</g>'%(transform,re.sub(r'id="(\w+)"',r'id="%s\1"'%tag,re.sub(r'url\(#(\w+)\)',r'url(#%s\1)'%tag,svg)))
for n,place,move in ((1,'lake','translate(0 -294) scale(.42)'),(2,'sky_2','translate(0 -250) scale(.42)'),(3,'room_5','translate(-12 -270) scale(.42)'),(4,'sky_4','translate(0 -160) scale(.42)')):
    (ROOT/('family/photo_%d.svg'%n)).write_text('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 300">'+piece('family/sky_2.svg','s','translate(0 -250) scale(.42)')+piece('family/%s.svg'%place,'p',move)+piece('people/wife_full_%d.svg'%n,'w','translate(22 44)')+'</svg>\n')
mergeIndex(str(ROOT/'family'),['photo_%d'%n for n in (1,2,3,4)])
